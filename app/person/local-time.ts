/** The moment that a date field shows, as the backend takes it. */
export const toInstant = (local: string): string => new Date(local).toISOString()

/** At 14:20 it is 15:00, and so it is at 14:00. */
export function nextFullHour(now = new Date()): Date {
  const hour = new Date(now)
  hour.setHours(now.getHours() + 1, 0, 0, 0)
  return hour
}
