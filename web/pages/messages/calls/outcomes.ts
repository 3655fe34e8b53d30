/*
 * Turns the outcome of a call into a notice, a sound or the gift window. Whatever has no wording
 * here, such as a failure on the side of the person called, goes on to the shared tellOutcome.
 */
import type { CallOutcome } from '#core/calls/host.ts'
import { refusalTexts } from '#core/calls/refusals.ts'
import type { Callee } from '#core/globals/web-calls.ts'
import type { CallRejectReason, CallType } from '#core/records/calls.ts'
import { useToast } from '#ui/useToast.ts'
import { missingDevice, tellOutcome } from '#web/calls/outcomes.ts'
import { say } from './say.ts'
import { callManager } from './start.ts'

/**
 * Entries after the spread win over shared ones for the same reason.
 */
const refusals: Partial<Record<CallRejectReason, string>> = {
  ...refusalTexts,
  busy: 'User is busy in another call.',
  offline: 'User is offline.',
}

export function failureText(error: unknown, type: CallType): string {
  return (
    missingDevice(error, type) ??
    (type === 'video'
      ? 'Could not start video call. Check your camera and microphone permissions.'
      : 'Could not start voice call. Check your microphone permissions.')
  )
}

/** Tells what became of a call. This page knows more than others, and has more to say. */
export function tellHere(outcome: CallOutcome, callee: Callee, type: CallType) {
  if (outcome.kind === 'left') say('Call ended', 'info')
  else if (outcome.kind === 'failed' && outcome.isCaller) say(failureText(outcome.error, type), 'error')
  else if (outcome.kind === 'refused') {
    const { rejection } = outcome
    const { reason, message } = rejection
    if (reason === 'gift_required') {
      // Takes down the notices, such as the one that the call is being initiated, before the gift
      // window comes up.
      useToast().clear()
      callManager()?.showGiftUnlockModal(rejection, callee, type)
    } else {
      // Without the check for own entries, a reason like 'toString' would find an inherited
      // function.
      const text = reason && Object.hasOwn(refusals, reason) ? refusals[reason] : undefined
      say(text ?? (message || 'Call was declined.'), 'info')
      if (reason === 'busy') void window.CallSoundManager?.playBusy()
      else if (!text) void window.CallSoundManager?.playDeclined()
    }
  } else tellOutcome(outcome, say)
}
