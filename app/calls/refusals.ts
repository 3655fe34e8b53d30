import type { CallRejection, CallRejectReason } from '#core/records/calls.ts'

const notAccepting = 'This user is not accepting calls right now.'
const matchesOnly = 'This user only takes calls from matches. Match with them first.'
const unreachable = "They can't be reached right now. Try again later."

const texts: Partial<Record<CallRejectReason, string>> = {
  privacy_matches_only: matchesOnly,
  not_matched: matchesOnly,
  privacy_nobody: notAccepting,
  call_blocked: notAccepting,
  unavailable: notAccepting,
  not_friends: "Calls unlock when you match — like each other's profiles first.",
  busy: 'User is currently in another call.',
  timeout: 'No answer.',
}

/** How a refused call is told to the caller. */
export function refusalOf({ reason, message }: CallRejection): { text: string; sounds: boolean } {
  if (reason === 'offline' || reason === 'unreachable') return { text: message || unreachable, sounds: false }
  const text = reason && Object.hasOwn(texts, reason) ? texts[reason] : undefined
  return text ? { text, sounds: reason === 'busy' } : { text: message || 'Call declined.', sounds: true }
}
