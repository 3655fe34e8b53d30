import type { AvailabilitySlot } from '../records/dates.ts'

/** A row that is being filled in. */
export type SlotDraft = Omit<AvailabilitySlot, 'week_day'> & { week_day: number | '' }

/** What is wrong with somebody's week, in words for them. Nothing when it can be saved. */
export function faultOf(slots: SlotDraft[]): string | undefined {
  if (slots.some(({ week_day, slot_start, slot_end }) => week_day === '' || !slot_start || !slot_end))
    return 'Please pick a day, start time and end time for every slot'
  // Texts of one form compare as times.
  if (slots.some(({ slot_start, slot_end }) => slot_end <= slot_start))
    return 'Each slot must end after it starts'
}

/** The week as people read it, from Monday on. */
export const weekDays = [
  ['Mon', 1],
  ['Tue', 2],
  ['Wed', 3],
  ['Thu', 4],
  ['Fri', 5],
  ['Sat', 6],
  ['Sun', 0],
] as const
