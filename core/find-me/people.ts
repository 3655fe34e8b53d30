import type { FindMeUser, GivenStatus } from '../records/find-me.ts'

const listed = (given: GivenStatus[] | null | undefined) => (Array.isArray(given) ? given : [])

/** What somebody is up to, whatever the backend calls it. */
export const statusesOf = (user: FindMeUser): GivenStatus[] => listed(user.statuses ?? user.activity_statuses)
export const topStatusesOf = (user: FindMeUser): GivenStatus[] => listed(user.top_statuses)
export const nameOfStatus = (status: GivenStatus): string =>
  typeof status === 'string' ? status : (status?.name ?? '')
export const photoOf = (user: FindMeUser) => user.primary_photo_url || user.photo_url || null

/** How many of these people carry a status. */
export const countOf = (users: readonly FindMeUser[], name: string): number =>
  users.filter(user => statusesOf(user).some(status => nameOfStatus(status) === name)).length

/** Some have their age in their name: "Sky, 28". */
export const plainName = (user: FindMeUser): string => (user.nick_name || 'Anonymous').replace(/,\s*\d+$/, '')

/** Upper case; of a name that is missing, `otherwise`. */
export const initialOf = (name: string | null | undefined, otherwise: string): string =>
  ([...(name ?? '')][0] ?? otherwise).toUpperCase()

export const isOnline = (user: FindMeUser): boolean => user.last_online === 'now'

/** Where somebody stands on a map; nowhere without both numbers. */
export const placeOf = ({ lat, lng }: Pick<FindMeUser, 'lat' | 'lng'>): [number, number] | null =>
  lat && lng ? [Number(lat), Number(lng)] : null

/** Where a profile says that its person is. */
export function profilePlace(profile: object | null | undefined): [number, number] | null {
  const { latitude, longitude, lat, lng } = (profile ?? {}) as Record<string, number | undefined>
  return placeOf({ lat: latitude || lat, lng: longitude || lng })
}
