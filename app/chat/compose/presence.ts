import { pluralize } from '#ui/time.ts'

export interface Presence {
  online: boolean
  inCall: boolean
  /** When they were last here. */
  lastSeen?: string | null
}

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/** Whether somebody is here, or how long ago they were; empty when nobody knows. */
export function presenceText({ online, inCall, lastSeen }: Presence, now = Date.now()): string {
  if (inCall) return 'In a call'
  if (online) return 'Online'
  const age = now - Date.parse(lastSeen ?? '')
  if (Number.isNaN(age)) return ''
  const ago = (unit: number, word: string) => `Active ${pluralize(Math.round(age / unit), word)} ago`
  if (age < 5 * MINUTE) return 'Active now'
  if (age < HOUR) return ago(MINUTE, 'minute')
  if (age < DAY) return ago(HOUR, 'hour')
  if (age < 7 * DAY) return ago(DAY, 'day')
  return age < 30 * DAY ? 'Active this month' : 'Active a while ago'
}
