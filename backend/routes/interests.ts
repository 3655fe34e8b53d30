import type { ProfileInterests } from '#core/records/profile.ts'
import { refuse, routes, slot } from '../kit.ts'
import type { Person } from '../world.ts'

const more = ['hobbies', 'music_genres', 'movie_genres', 'sports'] as const
type More = Pick<ProfileInterests, (typeof more)[number]>

/** The lists that only the site's editor has. */
const moreOf = slot(world => {
  const lists = new Map<Person, More>()
  const ana = world.find({ nickname: 'ana' })
  if (ana)
    lists.set(ana, {
      hobbies: ['Sketching', 'Pottery'],
      music_genres: ['Bossa nova', 'Jazz'],
      movie_genres: ['Comedy'],
      sports: ['Climbing'],
    })
  return lists
})

export default routes(on => {
  on.get(
    '/api/profile/interests/me',
    ({ world, me }): ProfileInterests => ({
      id: me.user_id,
      user_id: me.user_id,
      interests: me.profile.interests ?? [],
      hobbies: [],
      music_genres: [],
      movie_genres: [],
      sports: [],
      ...moreOf(world).get(me),
    }),
  )

  on.put(
    '/api/profile/interests/me',
    { interests: 'list?', hobbies: 'list?', music_genres: 'list?', movie_genres: 'list?', sports: 'list?' },
    ({ world, me, body }) => {
      const given = Object.entries(body).filter(([, list]) => list)
      if (given.some(([, list]) => list!.some(entry => typeof entry !== 'string' || !entry.trim())))
        throw refuse(422, 'An interest is a word or two.')
      const { interests = me.profile.interests, ...others } = Object.fromEntries(given)
      me.profile.interests = interests as string[]
      moreOf(world).set(me, { ...moreOf(world).get(me), ...others } as More)
    },
  )
})
