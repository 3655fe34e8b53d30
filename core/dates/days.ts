const two = (number: number) => String(number).padStart(2, '0')

/** A local calendar day: `2025-03-08`. Nothing for what is no time. */
export function dayKey(time: Date | string | number | null | undefined): string {
  const date = new Date(time ?? '')
  if (Number.isNaN(date.getTime())) return ''
  return `${String(date.getFullYear()).padStart(4, '0')}-${two(date.getMonth() + 1)}-${two(date.getDate())}`
}

/** The midnight at which that day begins here. A date parser would take the key for midnight in Greenwich. */
export function dayOf(key: string): Date {
  const [year = 0, month = 1, day = 1] = key.split('-').map(Number)
  return new Date(year, month - 1, day)
}

/** The key of the day so many days later. Some days have 23 hours, some 25. */
export function daysOn(key: string, by: number): string {
  const day = dayOf(key)
  day.setDate(day.getDate() + by)
  return dayKey(day)
}

/** A month of a calendar, 0 is January. */
export interface Month {
  year: number
  month: number
}
export const monthOf = (time: Date | number): Month => {
  const date = new Date(time)
  return { year: date.getFullYear(), month: date.getMonth() }
}
export const monthsOn = ({ year, month }: Month, by: number): Month => monthOf(new Date(year, month + by, 1))
export const isSameMonth = (a: Month, b: Month) => a.year === b.year && a.month === b.month

/** The keys of all days of a month. Days are counted, not hours: some have 23 of them, some 25. */
export function daysOfMonth({ year, month }: Month): string[] {
  const count = new Date(year, month + 1, 0).getDate()
  return Array.from({ length: count }, (_, n) => dayKey(new Date(year, month, n + 1)))
}
