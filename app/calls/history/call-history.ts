/*
 * Gives the call history its words, tones, filters and day headings. Outcomes are looked up by
 * status, with direction mattering only for the label of a missed call. Days are worked out in
 * local time against a present that callers may pass in, and the entries are never reordered.
 */
import { dateOf } from '#core/calls/when.ts'
import type { CallHistoryEntry } from '#core/records/calls.ts'

const labels: Record<string, string> = {
  completed: 'Answered',
  missed: 'No answer',
  rejected: 'Declined',
  cancelled: 'Cancelled',
  failed: 'Failed',
  timeout: 'No answer',
  busy: 'Busy',
  offline: 'Unavailable',
  not_friends: 'Not connected',
  unavailable: 'Unavailable',
  call_blocked: 'Unavailable',
  not_matched: 'Not connected',
  gift_required: 'Gift required',
}

/** How a call ended, as the signed-in person sees it. */
export function outcomeOf({ status, call_direction }: CallHistoryEntry): string {
  // Must come before the table, which holds the caller's view: there, 'missed' means that nobody
  // answered.
  if (status === 'missed' && call_direction === 'incoming') return 'Missed'
  // Asking for own keys keeps a status such as 'toString' from finding an inherited function; an
  // unknown status is shown as it came.
  return Object.hasOwn(labels, status) ? labels[status]! : status
}

/** What an outcome's colour and weight say. */
export function toneOf({ status }: CallHistoryEntry): 'missed' | 'declined' | 'failed' | 'plain' {
  if (status === 'missed') return 'missed'
  if (status === 'rejected') return 'declined'
  // Only statuses with a label count as failures, so an unknown one stays plain. A 'timeout' reads
  // 'No answer' like a missed call, but has the tone 'failed'.
  return status !== 'completed' && Object.hasOwn(labels, status) ? 'failed' : 'plain'
}

export const callFilters = {
  all: { icon: 'call_log', label: 'All', lets: () => true },
  missed: { icon: 'call_missed', label: 'Missed', lets: ({ status }) => status === 'missed' },
  video: { icon: 'videocam', label: 'Video', lets: ({ call_type }) => call_type === 'video' },
} satisfies Record<string, { icon: string; label: string; lets: (entry: CallHistoryEntry) => boolean }>
export type CallFilter = keyof typeof callFilters

function dayOf(time: string | undefined, now: number): string {
  const date = dateOf(time)
  const midnight = new Date(now).setHours(0, 0, 0, 0)
  // A day can have 23 or 25 hours.
  const before = new Date(midnight).setDate(new Date(midnight).getDate() - 1)
  // No date, or one in the future, say from a clock that runs ahead, also lands here.
  if (!date || date.getTime() >= midnight) return 'Today'
  if (date.getTime() >= before) return 'Yesterday'
  return date.toLocaleDateString('en-US', { weekday: 'long', month: 'short', day: 'numeric' })
}

export interface CallDay {
  day: string
  calls: CallHistoryEntry[]
}
/** Calls under the days on which they were made, in the order in which they come. */
export function callDays(entries: readonly CallHistoryEntry[], now = Date.now()): CallDay[] {
  const days: CallDay[] = []
  for (const call of entries) {
    const day = dayOf(call.created_at, now)
    const last = days.at(-1)
    // Only the last group is compared, so a day gets a second heading when another day comes
    // between: today, yesterday, today makes three groups.
    if (last?.day === day) last.calls.push(call)
    else days.push({ day, calls: [call] })
  }
  return days
}
