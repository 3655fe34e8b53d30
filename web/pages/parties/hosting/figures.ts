/*
 * Works out guest and party totals from hosted parties.
 */
import { beginsAt } from '#core/parties/timing.ts'
import type { Party } from '#core/records/parties.ts'

/**
 * A missing count adds 0: counts of 3, none and 4 give 7.
 */
export const guestsOf = (hosted: readonly Party[]): number =>
  hosted.reduce((sum, { current_guests_count = 0 }) => sum + current_guests_count, 0)
/** Parties without a date are none of them. */
export const upcomingCount = (hosted: readonly Party[], now = Date.now()): number =>
  hosted.filter(party => (beginsAt(party) ?? 0) >= now).length
