import { fieldTime } from '../time/field-time.ts'
import { wallClock } from '../time/wall-clock.ts'

/** The time that clocks at the party show, to the minute, as date fields have it. Unknown zones count as this device's. */
export function timeThere(zone: string, at = Date.now()): string {
  try {
    return wallClock(at, zone).slice(0, 16)
  } catch {
    return fieldTime(new Date(at))
  }
}

/** Whether a start is still to come where the party is. Times of the same form stand in the order of their texts. */
export const isToCome = (start: string, zone: string, now = Date.now()): boolean =>
  !Number.isNaN(Date.parse(start)) && start > timeThere(zone, now)

/** When a party ends, by its start and the clock at its end: a time that isn't later than the start is one of the next day. */
export function endOf(start: string, clock: string): string {
  const [day = '', begin = ''] = start.split('T')
  if (clock > begin.slice(0, 5)) return `${day}T${clock}`
  const next = new Date(`${day}T00:00Z`)
  next.setUTCDate(next.getUTCDate() + 1)
  return `${next.toISOString().slice(0, 10)}T${clock}`
}
