/*
 * Limits how often something happens within a sliding stretch of time, by keeping the moments of
 * earlier tries under a key. `waitFor` only asks, so a try weighs nothing until the caller also
 * calls `count`; `rateLimited` puts a wait into a 429 refusal.
 */
import type { RateLimitDetail } from '#core/records/auth.ts'
import { refuse, slot } from '../kit.ts'
import type { World } from '../world.ts'

const timesOf = slot(() => new Map<string, number[]>())

const inWords = (seconds: number) => {
  // Rounds up: 59 stays '59 seconds', 60 is '1 minute' and 61 is already '2 minutes'.
  const [n, unit] = seconds < 60 ? [seconds, 'second'] : [Math.ceil(seconds / 60), 'minute']
  return `${n} ${unit}${n === 1 ? '' : 's'}`
}

export interface Limit {
  /** What is counted, such as `sign-in ana@…`. */
  what: string
  most: number
  seconds: number
}

/** Seconds until this may be tried again; 0 when it may be now. */
export function waitFor(world: World, { what, most, seconds }: Limit): number {
  const recent = (timesOf(world).get(what) ?? []).filter(time => time > world.now() - seconds * 1000)
  timesOf(world).set(what, recent)
  // New times are appended, so the first is the oldest. With one try allowed in 5 seconds and one
  // made 2 seconds ago, 3 seconds remain.
  return recent.length < most ? 0 : Math.ceil((recent[0]! + seconds * 1000 - world.now()) / 1000)
}

export function count(world: World, { what }: Limit) {
  timesOf(world).set(what, [...(timesOf(world).get(what) ?? []), world.now()])
}

export function rateLimited(seconds: number, message: string) {
  const detail: RateLimitDetail = {
    error: 'rate_limited',
    remaining_time: seconds,
    remaining_time_formatted: inWords(seconds),
    message: `${message} Please try again in ${inWords(seconds)}.`,
  }
  return refuse(429, detail)
}
