/** What was typed into a date field, as the service takes it; a day without a time stays as it is. */
export function asProposed(typed: string): string {
  const text = typed.trim()
  const time = new Date(text)
  return text.includes('T') && !Number.isNaN(time.getTime()) ? time.toISOString() : text
}

/** Whether it lies in the future. What is no time doesn't. */
export const isAhead = (time: string, now = Date.now()): boolean => Date.parse(time) > now

const weekDayNames = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat']
export const formatWeekDay = (day: number): string => weekDayNames[day] ?? '?'
