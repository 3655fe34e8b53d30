const two = (n: number) => String(n).padStart(2, '0')

/** The device's local time in the form of a date-time field: YYYY-MM-DDTHH:MM. */
export const fieldTime = (time: Date): string =>
  `${time.getFullYear()}-${two(time.getMonth() + 1)}-${two(time.getDate())}T${two(time.getHours())}:${two(time.getMinutes())}`

/** The next quarter of an hour, never the one that has just begun. */
export function nextQuarter(now: Date): Date {
  const next = new Date(now)
  next.setMinutes(now.getMinutes() + 15 - (now.getMinutes() % 15), 0, 0)
  return next
}
