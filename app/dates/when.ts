/*
 * Writes times and days as US English text, in the device's own time zone. Everything but
 * dayOfMonth goes through one function, which turns a missing or unreadable time into an empty
 * text. Months count from zero, as Date has them: year 2025 with month 2 gives March 2025.
 */
import { dayOf, type Month } from '#core/dates/days.ts'

const write = (time: Date | string | null | undefined, parts: Intl.DateTimeFormatOptions) => {
  // Null has to become '' first: new Date(null) would be the start of 1970, while new Date('') is
  // invalid.
  const date = new Date(time || '')
  // Without this check, an invalid date would be written out as "Invalid Date".
  return Number.isNaN(date.getTime()) ? '' : date.toLocaleString('en-US', parts)
}

/** Mon, Jan 5, 7:30 PM */
export const whenShort = (time: string | null | undefined) =>
  write(time, { weekday: 'short', month: 'short', day: 'numeric', hour: 'numeric', minute: '2-digit' })
/** Monday, January 5 */
export const dayInFull = (time: string | null | undefined) =>
  write(time, { weekday: 'long', month: 'long', day: 'numeric' })
/** 7:30 PM */
export const hourOf = (time: string | null | undefined) =>
  write(time, { hour: 'numeric', minute: '2-digit', hour12: true })

/** Tue, Mar 4 */
export const dayName = (key: string) =>
  write(dayOf(key), { weekday: 'short', month: 'short', day: 'numeric' })
/** Tue */
export const weekday = (key: string) => write(dayOf(key), { weekday: 'short' }).slice(0, 3)
/** March 2025 */
export const monthName = ({ year, month }: Month) =>
  write(new Date(year, month, 1), { month: 'long', year: 'numeric' })
/** 4 */
export const dayOfMonth = (key: string) => dayOf(key).getDate()
