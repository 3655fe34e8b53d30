import type { Party } from '../records/parties.ts'
import { wallClock } from '../time/wall-clock.ts'

const MINUTE = 60_000
const DAY = 24 * 60 * MINUTE

/** Guests may check in from so long before the start until so long after it, both ends included. */
export const CHECKIN_OPENS_BEFORE = 30 * MINUTE
export const CHECKIN_CLOSES_AFTER = 120 * MINUTE

type Dated = Pick<Partial<Party>, 'party_date' | 'date' | 'party_end_date' | 'timezone'>
export type TimingLabel = 'Past' | 'Today' | 'Tomorrow' | 'Upcoming'

/**
 * A time of a party for its readers; nothing where there is none or where it can't be read. Without a zone it is taken
 * as this device's own time, so that everybody reads what the clocks at the party show. When that is tells `momentOf`.
 */
export function readPartyTime(text: string | null | undefined): Date | undefined {
  const moment = new Date(text || Number.NaN)
  return Number.isNaN(moment.getTime()) ? undefined : moment
}
export const startOf = (party: Dated): Date | undefined => readPartyTime(party.party_date || party.date)

/** The moment at which the clocks at the party show a time, in milliseconds since the epoch. */
export function momentOf(
  text: string | null | undefined,
  zone: string | null | undefined,
): number | undefined {
  const here = readPartyTime(text)?.getTime()
  const shown = Date.parse(`${text}Z`)
  // It names its own zone, or nobody knows that of the party.
  if (here === undefined || Number.isNaN(shown) || !zone) return here
  const ahead = (at: number) => Date.parse(`${wallClock(at, zone)}Z`) - at
  try {
    // Asked twice, since the clocks may change between the first guess and the moment itself.
    return shown - ahead(shown - ahead(shown))
  } catch {
    return here
  }
}
export const beginsAt = (party: Dated) => momentOf(party.party_date || party.date, party.timezone)
export const endsAt = (party: Dated) => momentOf(party.party_end_date, party.timezone)

/** A party counts as past from its start on, not from its end. Without a date it never does. */
export const isPast = (party: Dated, now = Date.now()): boolean => (beginsAt(party) ?? now) < now

export function isCheckinOpen(party: Dated, now = Date.now()): boolean {
  const start = beginsAt(party)
  return start !== undefined && now >= start - CHECKIN_OPENS_BEFORE && now <= start + CHECKIN_CLOSES_AFTER
}

/** Counts spans of 24 hours, not days of the calendar. */
export function timingLabel(party: Dated, now = Date.now()): TimingLabel {
  const start = beginsAt(party)
  if (start === undefined) return 'Upcoming'
  if (start < now) return 'Past'
  return (['Today', 'Tomorrow'] as const)[Math.floor((start - now) / DAY)] ?? 'Upcoming'
}

/** What comes next is first; then what was, the latest first, and last what has no date. */
export function inOrder<One extends Dated>(parties: readonly One[], now = Date.now()): One[] {
  const at = new Map(parties.map(party => [party, beginsAt(party) ?? 0]))
  const byStart = [...parties].sort((one, other) => at.get(one)! - at.get(other)!)
  const isToCome = (party: One) => at.get(party)! >= now
  return [...byStart.filter(isToCome), ...byStart.filter(party => !isToCome(party)).reverse()]
}
