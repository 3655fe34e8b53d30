import type { DateFeedback } from '#core/records/feedback.ts'
import { refuse, routes, slot } from '../kit.ts'
import { complete, hasRated, rateDate, toRate } from '../service/dates.ts'
import type { Person, World } from '../world.ts'

/** Which parties were rated, as `101 7`. */
const ratedOf = slot(() => new Set<string>())

function rateParty(world: World, { user_id }: Person, id: string | undefined, stars: number) {
  if (!Number.isInteger(stars) || stars < 1 || stars > 5) throw refuse(422, 'Choose one to five stars.')
  const key = `${user_id} ${id}`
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
    ({ world, me, body, params }) => rateDate(world, me, params.id, body as unknown as DateFeedback),
  )
  on.get('/api/feedback/date/pending', ({ world, me }) => toRate(world, me))
  on.get('/api/feedback/date/:id/status', ({ world, me, params }) => ({
    submitted: hasRated(world, me, params.id),
  }))
  on.post('/api/feedback/date/:id/complete', {}, ({ world, me, params }) => complete(world, me, params.id))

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
    ({ world, me, body, params }) => rateParty(world, me, params.id, body.rating),
  )
  on.get('/api/feedback/party/:id/status', ({ world, me, params }) => ({
    submitted: ratedOf(world).has(`${me.user_id} ${params.id}`),
  }))
})
