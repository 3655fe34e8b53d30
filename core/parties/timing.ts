import type { Party } from '../records/parties.ts'

const MINUTE = 60_000
const DAY = 24 * 60 * MINUTE

/** Guests may check in from so long before the start until so long after it, both ends included. */
export const CHECKIN_OPENS_BEFORE = 30 * MINUTE
export const CHECKIN_CLOSES_AFTER = 120 * MINUTE

type Dated = Pick<Partial<Party>, 'party_date' | 'date'>
export type TimingLabel = 'Past' | 'Today' | 'Tomorrow' | 'Upcoming'

/**
 * A time of a party as a moment; nothing where there is none or where it can't be read. Without a zone it is taken as
 * this device's own time, so that everybody reads what the clocks at the party show.
 */
export function readPartyTime(text: string | null | undefined): Date | undefined {
  const moment = new Date(text || Number.NaN)
  return Number.isNaN(moment.getTime()) ? undefined : moment
}

export const startOf = (party: Dated): Date | undefined => readPartyTime(party.party_date || party.date)

/** A party counts as past from its start on, not from its end. Without a date it never does. */
export const isPast = (party: Dated, now = Date.now()): boolean => (startOf(party)?.getTime() ?? now) < now

export function isCheckinOpen(party: Dated, now = Date.now()): boolean {
  const start = startOf(party)?.getTime()
  return start !== undefined && now >= start - CHECKIN_OPENS_BEFORE && now <= start + CHECKIN_CLOSES_AFTER
}

/** Counts spans of 24 hours, not days of the calendar. */
export function timingLabel(party: Dated, now = Date.now()): TimingLabel {
  const start = startOf(party)?.getTime()
  if (start === undefined) return 'Upcoming'
  if (start < now) return 'Past'
  return (['Today', 'Tomorrow'] as const)[Math.floor((start - now) / DAY)] ?? 'Upcoming'
}
