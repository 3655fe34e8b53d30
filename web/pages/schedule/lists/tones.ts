import type { Countdown } from '#core/dates/countdown.ts'

type Tone = 'good' | 'info' | 'warn' | 'bad' | undefined

/** How an invitation or a date stands, in the backend's own word. */
export const statusTones: Record<string, Tone> = {
  Pending: 'warn',
  Accepted: 'good',
  Scheduled: 'good',
  Completed: 'info',
  Rejected: 'bad',
  Cancelled: 'bad',
}
/** How soon a date is. */
export const soonTones: Record<Countdown['kind'], Tone> = {
  urgent: 'bad',
  soon: 'warn',
  tomorrow: 'info',
  later: undefined,
}
