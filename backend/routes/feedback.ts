import { refuse, routes, slot } from '../kit.ts'
import type { Person, World } from '../world.ts'

/** What was rated, as `101 date 7`. */
const ratedOf = slot(() => new Set<string>())

function rate(world: World, { user_id }: Person, what: string, stars: number) {
  if (!Number.isInteger(stars) || stars < 1 || stars > 5) throw refuse(422, 'Choose one to five stars.')
  const key = `${user_id} ${what}`
  if (ratedOf(world).has(key)) throw refuse(409, 'You have rated this already.')
  ratedOf(world).add(key)
  return { submitted: true }
}

export default routes(on => {
  on.post(
    '/api/feedback/date/:id',
    {
      overall_rating: 'number',
      was_respectful: 'flag',
      was_on_time: 'flag',
      matched_photos: 'flag',
      would_meet_again: 'flag?',
      comment: 'text?',
    },
    ({ world, me, body, params }) => rate(world, me, `date ${params.id}`, body.overall_rating),
  )
  on.post(
    '/api/feedback/party/:id',
    {
      rating: 'number',
      was_party_real: 'flag',
      host_was_friendly: 'flag',
      matched_description: 'flag',
      would_attend_again: 'flag?',
      comment: 'text?',
    },
    ({ world, me, body, params }) => rate(world, me, `party ${params.id}`, body.rating),
  )
  for (const what of ['date', 'party'])
    on.get(`/api/feedback/${what}/:id/status`, ({ world, me, params }) => ({
      submitted: ratedOf(world).has(`${me.user_id} ${what} ${params.id}`),
    }))
})
