const MINUTE = 60_000

/** The local time of a moment to the minute, as date fields have it: `2025-02-14T19:30`. */
export function fieldTime(moment: Date): string {
  const shifted = new Date(moment.getTime() - moment.getTimezoneOffset() * MINUTE)
  return shifted.toISOString().slice(0, 16)
}
