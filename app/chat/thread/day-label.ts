import { computed } from 'vue'
import type { RowRules } from '#core/chat/rows.ts'
import type { ChatMessage } from '#core/records/chat.ts'
import { timeFormat } from '#ui/time.ts'
import { useToday } from '#ui/useToday.ts'

const DAY = 86_400_000

const short = timeFormat('en-US', { month: 'short', day: 'numeric' })
const long = timeFormat('en-US', { month: 'long', day: 'numeric', year: 'numeric' })

/** "Yesterday" is anything up to two days ago that isn't today. What seems to lie ahead comes from a clock that is wrong. */
export function dayLabel({ created_at }: Pick<ChatMessage, 'created_at'>, now = Date.now()): string {
  if (!created_at) return 'Today'
  const time = new Date(created_at)
  const age = now - time.getTime()
  if (!(age < 2 * DAY)) return dateText(short, time)
  return age < 0 || time.getDate() === new Date(now).getDate() ? 'Today' : 'Yesterday'
}

/** "March 5, 2025" */
export const fullDate = ({ created_at }: Pick<ChatMessage, 'created_at'>): string =>
  dateText(long, created_at ? new Date(created_at) : new Date())

/** A time that nobody can read must not take the thread with it. */
const dateText = (format: (date: Date) => string, time: Date) =>
  Number.isNaN(time.getTime()) ? 'Today' : format(time)

/** They are made anew at midnight: "Today" has become "Yesterday" in a chat that is left open. */
export function useThreadRules() {
  const today = useToday()
  return computed<RowRules>(() => {
    void today.value
    return { dayOf: message => dayLabel(message) }
  })
}
/** For messages that a search has found: each stands for itself. */
export const foundRules: RowRules = { dayOf: () => '', standsAlone: () => true }
