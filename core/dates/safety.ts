import type { ScheduledDate } from '../records/dates.ts'

const HOUR = 3_600_000
const DAY = 24 * HOUR

type Dated = Pick<ScheduledDate, 'datetime'> & { status?: string | null }

/** Milliseconds until it begins. */
const wait = ({ datetime }: Dated, now: number) => new Date(datetime ?? '').getTime() - now
/** Nobody goes to a date that was cancelled. A backend may leave the status out. */
const isOn = ({ status }: Dated) => !status || status === 'Scheduled'

/** Within a day: time to think of safety. */
export const isComingUp = (date: Dated, now = Date.now()): boolean =>
  isOn(date) && wait(date, now) >= 0 && wait(date, now) <= DAY

/** In the last two hours before a date, people confirm that they go there safely. */
export const asksSafetyCheck = (date: Dated, now = Date.now()): boolean =>
  isOn(date) && wait(date, now) > 0 && wait(date, now) <= 2 * HOUR

/** Either of the two may say so, also while the other one is in need. */
const isCalledOver = (date: Dated, now: number) => date.status === 'Completed' && wait(date, now) <= 0

/** From two hours before until a day after it has begun: only then does a date go wrong. */
export const offersHelp = (date: Dated, now = Date.now()): boolean =>
  (isOn(date) || isCalledOver(date, now)) && wait(date, now) <= 2 * HOUR && wait(date, now) >= -DAY

/** To be thought of before going. */
export const beforeYouGo = [
  'Meet in a public place',
  "Tell a friend where you're going",
  'Keep your phone charged',
  'Trust your instincts — leave if something feels off',
  'Share your live location with someone you trust',
]
/** To be confirmed shortly before. */
export const safetySteps = ["I've shared my location with a friend", "I'm meeting in a public place"]
