import { dayOf } from '#core/dates/days.ts'

type Time = string | null | undefined

/** In the words of the reader's language. Nothing for what is no time. */
function write(time: Date | Time, parts: Intl.DateTimeFormatOptions): string {
  const date = new Date(time || '')
  return Number.isNaN(date.getTime()) ? '' : date.toLocaleString([], parts)
}
const day = { weekday: 'short', month: 'short', day: 'numeric' } as const
const hour = { hour: '2-digit', minute: '2-digit' } as const

/** Sat, Mar 15 */
export const formatDate = (time: Time) => write(time, day)
/** 11:30 AM */
export const formatTime = (time: Time) => write(time, hour)
/** Sat, Mar 15, 11:30 AM */
export const formatTimeStr = (time: Time) => write(time, { ...day, ...hour })
/** The same of a day's key. */
export const formatDay = (key: string | null) => (key ? write(dayOf(key), day) : '')
/** Saturday, March 15 */
export const formatDayInFull = (key: string) =>
  write(dayOf(key), { weekday: 'long', month: 'long', day: 'numeric' })
