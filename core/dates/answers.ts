import type { DateInvitation, DateLocation } from '../records/dates.ts'

/** Where nobody has named a place yet. */
const OPEN: DateLocation = { name: 'TBD', address: 'TBD' }

type Offer = Pick<DateInvitation, 'proposed_datetimes' | 'locations'>

/** What a yes says: what was chosen, else the first that was offered. */
export const yesTo = (
  offer: Partial<Offer> | undefined,
  time?: string | null,
  place?: DateLocation | null,
) => ({
  selected_datetime: time ?? offer?.proposed_datetimes?.[0] ?? null,
  selected_location: place ?? offer?.locations?.[0] ?? OPEN,
})

/** Where there is a single thing to choose, it is chosen. */
export const onlyOne = <T>(offered: readonly T[] | null | undefined): T | undefined =>
  offered?.length === 1 ? offered[0] : undefined

/** The short name of a place, and what else there is to say about it. */
export function placeWords(place: Partial<DateLocation> | null | undefined) {
  const name = place?.name || place?.address
  return { name, address: place?.address && place.address !== name ? place.address : undefined }
}
