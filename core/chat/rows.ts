import type { ChatMessage } from '../records/chat.ts'

/** A message with what it has to know of its neighbours. */
export interface ThreadRow {
  message: ChatMessage
  /** Set where a day begins. */
  day?: string
  /** Of a run of messages that one of the two wrote on one day. */
  isFirstInGroup: boolean
  isLastInGroup: boolean
}
export interface RowRules {
  /** Names the day; a day lasts as long as the name stays the same. */
  dayOf: (message: ChatMessage) => string
  /** Messages that are never part of a run. */
  standsAlone?: (message: ChatMessage) => boolean
}

/** The rows from one place of a thread to another, as if all of it were drawn. */
export function threadRows(
  thread: readonly ChatMessage[],
  { dayOf, standsAlone = () => false }: RowRules,
  from = 0,
  to = thread.length,
): ThreadRow[] {
  const goOn = (one?: ChatMessage, next?: ChatMessage) =>
    !!one &&
    !!next &&
    one.is_mine === next.is_mine &&
    dayOf(one) === dayOf(next) &&
    !standsAlone(one) &&
    !standsAlone(next)
  return thread.slice(from, to).map((message, at) => {
    const before = thread[from + at - 1]
    const day = dayOf(message)
    return {
      message,
      day: before && dayOf(before) === day ? undefined : day,
      isFirstInGroup: !goOn(before, message),
      isLastInGroup: !goOn(message, thread[from + at + 1]),
    }
  })
}
