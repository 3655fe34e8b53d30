type Time = string | null | undefined

function parse(time: Time): Date | null {
  const date = new Date(time || Number.NaN)
  return Number.isNaN(date.getTime()) ? null : date
}
const write = (date: Date, options: Intl.DateTimeFormatOptions) => date.toLocaleString('en-US', options)
const hour = { hour: 'numeric', minute: '2-digit' } as const
const day = { month: 'short', day: 'numeric' } as const

const startOf = (date: Date) => new Date(date.getFullYear(), date.getMonth(), date.getDate()).getTime()
/** By the calendar: days on which clocks change are longer or shorter than others. */
const daysBetween = (from: Date, to: Date) => Math.round((startOf(to) - startOf(from)) / 86_400_000)

/** The next date: "Saturday, Mar 15, 11:30 AM". */
export function formatDate(time: Time): string {
  const date = parse(time)
  return date ? write(date, { weekday: 'long', ...day, ...hour }) : 'TBD'
}

/** A party's card: "Tonight, 9:00 PM". */
export function formatPartyDateTime(time: Time, now = new Date()): string {
  const date = parse(time)
  if (!date) return 'TBD'
  const days = daysBetween(now, date)
  const name = ['Tonight', 'Tomorrow'][days] ?? write(date, { weekday: 'long', ...day })
  return `${name}, ${write(date, hour)}`
}

/** The day in a sentence: "64 people are going this Friday". */
export function formatPartyDate(time: Time, now = new Date()): string {
  const date = parse(time)
  if (!date) return 'soon'
  const days = daysBetween(now, date)
  if (days === 0) return 'tonight'
  if (days === 1) return 'tomorrow'
  // A party far in the west can begin on what is yesterday here.
  return days > 0 && days < 7 ? `this ${write(date, { weekday: 'long' })}` : write(date, day)
}
