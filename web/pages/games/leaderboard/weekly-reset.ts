const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/** How long the week's board still counts: until Monday, 00:00 UTC. */
export function weeklyReset(now = Date.now()): string {
  // The first day of the epoch was a Thursday.
  const sinceMonday = (now + 3 * DAY) % (7 * DAY)
  const left = 7 * DAY - sinceMonday
  const hours = Math.floor(left / HOUR)
  if (hours < 24) return `resets in ${hours}h ${Math.floor((left % HOUR) / MINUTE)}m`
  return `resets in ${Math.floor(hours / 24)}d ${hours % 24}h`
}
