/*
 * Turns a call record into the words, classes and icon names that are shown for it. The class, the
 * title and the icon lean on `isMissed`, while the status label goes by the status alone.
 */
import type { CallHistoryEntry } from '#core/records/calls.ts'

type Call = Readonly<CallHistoryEntry>

const labels: Record<string, string> = {
  completed: 'Answered',
  missed: 'Missed',
  rejected: 'Declined',
  reject: 'Declined',
  cancelled: 'Cancelled',
  busy: 'Busy',
  timeout: 'No answer',
  not_friends: 'Not connected',
  not_matched: 'Not connected',
  gift_required: 'Gift required',
  failed: 'Failed',
}
/**
 * Own keys only: a status such as 'constructor' would otherwise find an inherited function.
 */
export const statusLabel = ({ status }: Call): string =>
  Object.hasOwn(labels, status) ? labels[status]! : 'Unavailable'

/**
 * An incoming call is missed with any status but 'completed', an outgoing one only with 'missed'.
 */
export const isMissed = ({ status, call_direction }: Call): boolean =>
  status === 'missed' || (call_direction === 'incoming' && status !== 'completed')

export const directionClass = (call: Call) =>
  isMissed(call) ? 'dir-missed' : call.call_direction === 'outgoing' ? 'dir-outgoing' : 'dir-incoming'
export function directionTitle(call: Call): string {
  if (call.call_direction === 'outgoing') return 'Outgoing call'
  return isMissed(call) ? 'Missed incoming call' : 'Incoming call'
}
export const directionIcon = (call: Call) =>
  call.call_direction === 'outgoing' ? 'call_made' : isMissed(call) ? 'call_missed' : 'call_received'

export const typeOf = ({ call_type }: Call) =>
  call_type === 'video' ? { icon: 'videocam', text: 'Video call' } : { icon: 'call', text: 'Voice call' }

export function formatDuration(seconds?: number): string {
  if (!seconds || seconds < 0) return ''
  // 125 gives 2 and 5, so "2m 5s"; a part of zero drops out, so 60 is "1m".
  const [minutes, rest] = [Math.floor(seconds / 60), Math.floor(seconds % 60)]
  return [minutes && `${minutes}m`, rest && `${rest}s`].filter(Boolean).join(' ')
}

export function initials(name?: string): string {
  const words = name?.trim().split(/\s+/) ?? []
  const letters = [words[0], words.length > 1 ? words.at(-1) : ''].map(word => [...(word ?? '')][0] ?? '')
  return letters.join('').toUpperCase() || '?'
}
