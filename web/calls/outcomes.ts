import type { CallOutcome } from '#core/calls/host.ts'
import type { CallRejectReason } from '#core/records/calls.ts'
import { useToast } from '#ui/useToast.ts'

/** The words say enough. */
const silent: (CallRejectReason | undefined)[] = [
  'gift_required',
  'privacy_matches_only',
  'not_matched',
  'privacy_nobody',
  'call_blocked',
  'unavailable',
  'not_friends',
  'offline',
  'timeout',
  'delivery_failed',
  'privacy_check_failed',
]

/** Tells the person on any page what became of a call. The end of a ring needs no words: it is seen. */
export function tellOutcome(outcome: CallOutcome, show = useToast().show) {
  if (outcome.kind === 'refused') {
    const { reason, message } = outcome.rejection
    if (reason === 'busy') void window.CallSoundManager?.playBusy()
    else if (!silent.includes(reason)) void window.CallSoundManager?.playDeclined()
    show(message || 'Call was declined', 'info')
  } else if (outcome.kind === 'failed')
    show('Failed to accept call. Please check your camera and microphone permissions.', 'error')
  else if (outcome.kind === 'ended' || outcome.kind === 'lost') show('Call ended', 'info')
  else if (outcome.kind === 'unanswered') show('No answer. Call cancelled.', 'info')
  else if (outcome.kind === 'offline') show('Connecting to server — please wait a moment.', 'error')
}
