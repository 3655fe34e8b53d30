import { wallClock } from '#core/time/wall-clock.ts'
import { refuse } from '../../kit.ts'

const HAS_ZONE = /(Z|[+-]\d\d:?\d\d)$/

/** The moment at which the clocks of that zone show this time. */
export function momentOf(time: string, zone: string): number {
  const shown = Date.parse(HAS_ZONE.test(time) ? time : `${time}Z`)
  if (Number.isNaN(shown)) throw refuse(422, [{ loc: ['body', 'party_date'], msg: 'This is not a date.' }])
  if (HAS_ZONE.test(time)) return shown
  const ahead = (at: number) => Date.parse(`${wallClock(at, zone)}Z`) - at
  try {
    // Asked twice, since the clocks may change between the first guess and the moment itself.
    return shown - ahead(shown - ahead(shown))
  } catch {
    throw refuse(422, [{ loc: ['body', 'timezone'], msg: 'This time zone is unknown.' }])
  }
}
