type Time = Date | number | string | null | undefined

const parse = (time: Time): Date | null => {
  const date = time || time === 0 ? new Date(time) : null
  return date && !Number.isNaN(date.getTime()) ? date : null
}

export const pluralize = (count: number, word: string): string => `${count} ${word}${count === 1 ? '' : 's'}`

/**
 * Writes many times in one form. Making a format takes longer than using it a hundred times; it holds for the time zone
 * in which it was made, and people travel.
 */
export function timeFormat(locale: string | [], parts: Intl.DateTimeFormatOptions): (date: Date) => string {
  let format: Intl.DateTimeFormat | undefined
  let madeAt: number | undefined
  return date => {
    const zone = new Date().getTimezoneOffset()
    if (!format || zone !== madeAt) {
      format = new Intl.DateTimeFormat(locale, parts)
      madeAt = zone
    }
    return format.format(date)
  }
}

const timeOfDay = timeFormat([], { hour: 'numeric', minute: '2-digit' })

export function formatTimeOfDay(time: Time): string {
  const date = parse(time)
  return date ? timeOfDay(date) : ''
}

/** A moment in full, for whoever looks closer. */
export const formatDateTime = (time: Time): string =>
  parse(time)?.toLocaleString([], {
    month: 'short',
    day: 'numeric',
    year: 'numeric',
    hour: '2-digit',
    minute: '2-digit',
  }) ?? ''

/** When something is going to happen: "Fri, Mar 14, 09:00 AM", in the reader's language. */
export const formatScheduledTime = (time: Time): string =>
  parse(time)?.toLocaleString([], {
    weekday: 'short',
    month: 'short',
    day: 'numeric',
    hour: '2-digit',
    minute: '2-digit',
  }) ?? ''

interface RelativeOptions {
  /** "5m ago" in place of "5 minutes ago". */
  short?: boolean
  /** From this age on, the date stands alone. */
  maxDays?: number
  dateOptions?: Intl.DateTimeFormatOptions
  /** Milliseconds since the epoch. */
  now?: number
}

/** How long ago a time was. */
export function formatRelativeTime(
  time: Time,
  {
    short = false,
    maxDays = 7,
    dateOptions = { month: 'short', day: 'numeric' },
    now = Date.now(),
  }: RelativeOptions = {},
): string {
  const date = parse(time)
  if (!date) return ''
  const ago = (count: number, unit: string) => `${short ? count + unit[0]! : pluralize(count, unit)} ago`
  const seconds = Math.floor((now - date.getTime()) / 1000)
  if (seconds < 60) return 'just now'
  const minutes = Math.floor(seconds / 60)
  if (minutes < 60) return ago(minutes, 'minute')
  const hours = Math.floor(minutes / 60)
  if (hours < 24) return ago(hours, 'hour')
  const days = Math.floor(hours / 24)
  if (days < maxDays) return ago(days, 'day')
  return date.toLocaleDateString([], dateOptions)
}

/** A duration in its two biggest units. */
export function formatDurationWords(duration: number): string {
  const seconds = Number.isFinite(Number(duration)) ? Math.max(0, Math.floor(Number(duration))) : 0
  if (seconds < 60) return pluralize(seconds, 'second')
  const minutes = Math.floor(seconds / 60)
  const two = (big: string, rest: number, small: string) => (rest ? `${big} ${pluralize(rest, small)}` : big)
  if (minutes < 60) return two(pluralize(minutes, 'minute'), seconds % 60, 'second')
  return two(pluralize(Math.floor(minutes / 60), 'hour'), minutes % 60, 'minute')
}
