import type { Local } from '../../kit/fixtures.ts'
import type { Phone } from './phone.ts'
import type { Random } from './random.ts'

export type Asked = [method: 'POST' | 'PUT' | 'PATCH', path: string]

export interface Step {
  /** What the backend is asked for it, once a time: the day's faults befall this request, unless the deed names another. */
  asks: Asked
  /**
   * Somebody does one thing, and goes on as people do until it is done. What sends the request goes through `befall`:
   * afterwards the app may be another window, at its start.
   */
  live: (who: Phone, befall: (deed: () => Promise<unknown>, asks?: Asked) => Promise<void>) => Promise<void>
  /** In the evening, all is well again and both have started their app anew: what must hold. */
  holds: () => Promise<void>
}
/** A new day: what happened in the last one is forgotten. */
export type NewStep = (day: Day) => Step

export interface Day {
  local: Local
  ana: Phone
  ben: Phone
  /** The same for the same seed. */
  random: Random
}
