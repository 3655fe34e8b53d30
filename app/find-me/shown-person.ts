import { initialOf, nameOfStatus, statusesOf } from '#core/find-me/people.ts'
import type { Place } from '#core/globals/map.ts'
import type { FindMeUser } from '#core/records/find-me.ts'
import { plain } from '#core/text/plain.ts'

const words = (value: unknown) => (typeof value === 'string' ? plain(value).trim() : '')
/** A latitude goes to 90 degrees, a longitude to 180. */
const isWithin = (value: unknown, most: number): value is number =>
  typeof value === 'number' && Math.abs(value) <= most

/** Where somebody stands on the map. The equator and Greenwich are places, too. */
const placeOf = ({ lat, lng }: FindMeUser): Place | null =>
  isWithin(lat, 90) && isWithin(lng, 180) ? [lat, lng] : null

/** Somebody as the screen shows them. Any field of their row may be missing. */
export function shownPerson(user: FindMeUser) {
  const name = words(user.nick_name)
  const [gender, height, skin] = [user.gender, user.height_display, user.skin_tone].map(words)
  const miles = typeof user.distance === 'number' ? user.distance.toFixed(1) : '?'
  const photo = words(user.primary_photo_url)
  return {
    name,
    initial: initialOf(name, '?'),
    at: placeOf(user),
    isMale: gender === 'Male',
    /** For the map, which takes whole addresses only. */
    photo: /^https?:\/\//.test(photo) ? photo : null,
    away: `${miles} miles away · ${words(user.last_online) || 'recently'}`,
    looks: gender || height ? [gender, height, skin].filter(Boolean).join(' · ') : '',
    bio: words(user.bio),
    statuses: statusesOf(user).map(nameOfStatus).filter(Boolean),
  }
}
export type ShownPerson = ReturnType<typeof shownPerson>
