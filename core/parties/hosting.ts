import { fieldTime } from '../time/field-time.ts'
import { wallClock } from '../time/wall-clock.ts'
import { readPartyTime } from './timing.ts'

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

/** A time of a party to the minute. One that names its own zone is told by the clocks at the party, like the others. */
export function clockTime(time: string | null | undefined, zone: string): string {
  const [, day, clock] = /^(\d{4}-\d\d-\d\d)[T ](\d\d:\d\d)(?::[\d.]+)?$/.exec(time ?? '') ?? []
  if (day) return `${day}T${clock}`
  const moment = readPartyTime(time)
  return moment ? timeThere(zone, moment.getTime()) : ''
}

/** How a place without a name is called: "40.71280, -74.00600". */
export const coordinatesOf = ({ lat, lng }: { lat: number; lng: number }): string =>
  [lat, lng].map(degrees => degrees.toFixed(5)).join(', ')
