/*
 * Turns the backend's refusal into the text for the caller and whether a sound goes with it; the
 * local busy text replaces a shared one.
 */
import { refusalTexts } from '#core/calls/refusals.ts'
import type { CallRejection, CallRejectReason } from '#core/records/calls.ts'

const unreachable = "They can't be reached right now. Try again later."

const texts: Partial<Record<CallRejectReason, string>> = {
  ...refusalTexts,
  busy: 'User is currently in another call.',
}

/** How a refused call is told to the caller. */
export function refusalOf({ reason, message }: CallRejection): { text: string; sounds: boolean } {
  if (reason === 'offline' || reason === 'unreachable') return { text: message || unreachable, sounds: false }
  // Only own keys count: a reason such as "toString" would otherwise find an inherited function.
  const text = reason && Object.hasOwn(texts, reason) ? texts[reason] : undefined
  return text ? { text, sounds: reason === 'busy' } : { text: message || 'Call declined.', sounds: true }
}
