/*
 * Lets people search for others nearby and choose the statuses they can be found by. The query
 * arrives as text, so this code turns it into numbers and lists, refuses what it does not know,
 * and hands the wishes to findPeople together with the point to measure from. Statuses are checked
 * against the same catalogue that the first route gives out.
 */
import { choices, MAX_STATUSES } from '#core/find-me/filters.ts'
import type { FindMeUser } from '#core/records/find-me.ts'
import { refuse, routes } from '../kit.ts'
import { statuses } from '../people/statuses.ts'
import { findPeople, setStatuses, statusesOf } from '../service/find-me.ts'

const ROOT = '/api/games/findme'
const RANGES = ['distance', 'age', 'height', 'weight']
/**
 * The names of all categories in one set, so a status is valid whatever category it belongs to.
 */
const known = new Set(Object.values(statuses).flatMap(category => category.map(({ name }) => name)))

/**
 * Absent text gives an empty list, and stray commas are dropped: "Chess,,Go" gives Chess and Go.
 */
const list = (text = '') => text.split(',').filter(Boolean)

/**
 * Keeps absent apart from wrong: a missing parameter stays undefined, so a default can apply,
 * while an unreadable one is refused by name.
 */
function number(name: string, text: string | undefined): number | undefined {
  if (text === undefined) return
  const value = Number(text)
  // Number turns blank text into 0, so without the trim an empty "lat=" would search from the
  // equator.
  if (!text.trim() || !Number.isFinite(value)) throw refuse(422, `"${name}" is not a number`)
  return value
}

export default routes(on => {
  on.get(`${ROOT}/statuses`, () => ({ status_data: statuses }))
  on.get(`${ROOT}/my-statuses`, ({ world, me }) => ({ statuses: statusesOf(world, me) }))
  on.put(`${ROOT}/my-statuses`, { statuses: 'list' }, ({ world, me, body }) => {
    // Duplicates go first, so they do not count towards the limit.
    const names = [...new Set(body.statuses.map(String))]
    if (names.length > MAX_STATUSES) throw refuse(422, `No more than ${MAX_STATUSES} statuses`)
    // One unknown name refuses the whole list before anything is saved.
    if (names.some(name => !known.has(name))) throw refuse(422, 'There is no such status')
    setStatuses(world, me, names)
    return { statuses: names }
  })

  on.get(
    `${ROOT}/users`,
    ({ world, me, query, http }) => {
      // `??` and not `||`, because 0 is a real latitude. Each coordinate falls back to the profile
      // by itself.
      const lat = number('lat', query.lat) ?? me.profile.latitude
      const lng = number('lng', query.lng) ?? me.profile.longitude
      if (lat == null || lng == null) throw refuse(400, 'location_required: nobody knows where you are')
      const { gender, sort } = query
      if (gender && !choices.gender.some(each => each === gender)) throw refuse(422, 'Unknown gender')
      if (sort && !choices.sort.some(each => each === sort)) throw refuse(422, 'Unknown order')
      // Called in two steps: end('min') gives a function that, asked for 'age', reads age_min. An
      // absent bound is undefined, and a malformed one throws 422 when it is read.
      const end = (suffix: string) => (range: string) =>
        number(`${range}_${suffix}`, query[`${range}_${suffix}`])
      const wishes = {
        statuses: list(query.statuses),
        skin_tones: list(query.skin_tones),
        languages: list(query.languages),
        gender,
        sort,
        from: end('min'),
        to: end('max'),
      }
      const users = findPeople(world, me, { latitude: lat, longitude: lng }, wishes)
      // The app takes whole addresses only here.
      const photoOf = ({ primary_photo_url: path }: FindMeUser) => path && new URL(path, http.req.url).href
      // Copies each person, so the records from findPeople keep their relative path; somebody
      // without a photo keeps the empty value.
      return { users: users.map(user => ({ ...user, primary_photo_url: photoOf(user) })) }
    },
    {
      query: [
        ...RANGES.flatMap(range => [`${range}_min`, `${range}_max`]),
        ...['statuses', 'skin_tones', 'languages', 'gender', 'sort', 'lat', 'lng'],
      ],
    },
  )
})
