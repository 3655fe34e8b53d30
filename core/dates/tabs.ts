import type { ScheduledDate } from '../records/dates.ts'

/** The phone's lists of dates, in the backend's order. What is cancelled is history there, whenever it was to be. */
export function sortDates(dates: ScheduledDate[], now = Date.now()) {
  const isAhead = ({ datetime }: ScheduledDate) => new Date(datetime ?? '').getTime() > now
  const isOver = ({ status }: ScheduledDate) => status === 'Completed' || status === 'Cancelled'
  return {
    upcoming: dates.filter(date => isAhead(date) && date.status === 'Scheduled'),
    history: dates.filter(date => isOver(date) || !isAhead(date)),
  }
}
