import type { RowRules } from '#core/chat/rows.ts'
import type { ChatMessage } from '#core/records/chat.ts'

const DAY = 86_400_000

const short = new Intl.DateTimeFormat('en-US', { month: 'short', day: 'numeric' })
const long = new Intl.DateTimeFormat('en-US', { month: 'long', day: 'numeric', year: 'numeric' })

/** "Yesterday" is anything up to two days ago that isn't today. */
export function dayLabel({ created_at }: Pick<ChatMessage, 'created_at'>, now = Date.now()): string {
  if (!created_at) return 'Today'
  const time = new Date(created_at)
  const age = now - time.getTime()
  if (age < DAY && time.getDate() === new Date(now).getDate()) return 'Today'
  return age < 2 * DAY ? 'Yesterday' : dateText(short, time)
}

/** "March 5, 2025" */
export const fullDate = ({ created_at }: Pick<ChatMessage, 'created_at'>): string =>
  dateText(long, created_at ? new Date(created_at) : new Date())

/** A time that nobody can read must not take the thread with it. */
const dateText = (format: Intl.DateTimeFormat, time: Date) =>
  Number.isNaN(time.getTime()) ? 'Today' : format.format(time)

export const threadRules: RowRules = { dayOf: message => dayLabel(message) }
/** For messages that a search has found: each stands for itself. */
export const foundRules: RowRules = { dayOf: () => '', standsAlone: () => true }
