/*
 * Turns what is known of a call into short words for the screen: its kind, and one line about the
 * caller, where the strongest evidence wins.
 */
import type { CallType, IncomingCall } from '#core/records/calls.ts'

export { durationText } from '#core/calls/duration.ts'

/**
 * A type that isn't known yet reads as a voice call.
 */
export const callKind = (type: CallType | null | undefined) =>
  type === 'video' ? 'Video Call' : 'Voice Call'

type Trust = Pick<
  IncomingCall,
  'caller_is_verified_identity' | 'caller_liveness_verified' | 'caller_trust_tier'
>
/** What is known of a caller that helps to decide. */
export function trustLine(caller: Trust): { icon: string; text: string } {
  if (caller.caller_is_verified_identity) return { icon: 'verified_user', text: 'Identity verified' }
  if (caller.caller_liveness_verified) return { icon: 'shield', text: 'Liveness verified' }
  // A tier 'very_high' would read 'Very high trust'; an empty one falls through to the last line.
  const tier = caller.caller_trust_tier.replaceAll('_', ' ')
  if (tier === 'new') return { icon: 'person', text: 'New account' }
  if (tier) return { icon: 'shield', text: `${tier.charAt(0).toUpperCase()}${tier.slice(1)} trust` }
  return { icon: 'lock', text: 'Secure in-app call' }
}
