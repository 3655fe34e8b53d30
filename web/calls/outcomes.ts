import type { CallOutcome } from '#core/calls/host.ts'
import { mediaFault } from '#core/calls/media.ts'
import type { CallRejectReason, CallType } from '#core/records/calls.ts'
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

/** What the person has to allow or to connect, where there is no call for want of it. */
export function missingDevice(error: unknown, type: CallType): string | undefined {
  const isVideo = type === 'video'
  const devices = isVideo ? 'Camera/microphone' : 'Microphone'
  const fault = mediaFault(error)
  if (fault === 'refused') return `${devices} permission denied. Please enable in browser settings.`
  if (fault === 'missing')
    return `No ${devices.toLowerCase()} found. Please connect a ${isVideo ? 'device' : 'microphone'}.`
}

/** Tells the person on any page what became of a call. The end of a ring needs no words: it is seen. */
export function tellOutcome(outcome: CallOutcome, show = useToast().show) {
  if (outcome.kind === 'refused') {
    const { reason, message } = outcome.rejection
    if (reason === 'busy') void window.CallSoundManager?.playBusy()
    else if (!silent.includes(reason)) void window.CallSoundManager?.playDeclined()
    show(message || 'Call was declined', 'info')
  } else if (outcome.kind === 'failed')
    show(
      missingDevice(outcome.error, outcome.callType) ??
        'Failed to accept call. Please check your camera and microphone permissions.',
      'error',
    )
  else if (outcome.kind === 'ended' || outcome.kind === 'lost') show('Call ended', 'info')
  else if (outcome.kind === 'unanswered') show('No answer. Call cancelled.', 'info')
  else if (outcome.kind === 'offline') show('Connecting to server — please wait a moment.', 'error')
}
