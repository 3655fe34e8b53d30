import type { ScheduledDate } from '#core/records/dates.ts'
import { shallowPersonal } from '../session/personal.ts'
import { keepReminders } from './reminders.ts'

/** Dates as the backend last told them. Whoever has no network at the place finds it, and the call for help, all the same. */
const known = shallowPersonal<ReadonlyMap<string, ScheduledDate>>(() => new Map())

export const knownDate = (id: unknown) => known.value.get(String(id))

/** Takes notice of dates that were just read. */
export function learnDates(dates: ScheduledDate[]) {
  known.value = new Map([
    ...known.value,
    ...dates.map(date => [String(date.scheduled_date_id), date] as const),
  ])
  keepReminders(dates)
}
