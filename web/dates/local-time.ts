/** The next quarter of an hour, never the one that has just begun. */
export function nextQuarter(now: Date): Date {
  const next = new Date(now)
  next.setMinutes(now.getMinutes() + 15 - (now.getMinutes() % 15), 0, 0)
  return next
}
