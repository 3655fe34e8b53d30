const MINUTE = 60_000

/** The local time of a moment to the minute, as date fields have it: `2025-02-14T19:30`. */
export function localTime(moment: Date): string {
  const shifted = new Date(moment.getTime() - moment.getTimezoneOffset() * MINUTE)
  return shifted.toISOString().slice(0, 16)
}

/** The moment that a date field shows, as the backend takes it. */
export const toInstant = (local: string): string => new Date(local).toISOString()

/** At 14:20 it is 15:00, and so it is at 14:00. */
export function nextFullHour(now = new Date()): Date {
  const hour = new Date(now)
  hour.setHours(now.getHours() + 1, 0, 0, 0)
  return hour
}
