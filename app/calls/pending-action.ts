import type { CallId, CallType } from '#core/records/calls.ts'
import { useToast } from '#ui/useToast.ts'
import { limit } from './limits.ts'
import { absolutePhoto } from './photo.ts'
import { call, isSameCall } from './state.ts'

/** Milliseconds that a choice made outside the app stays valid, and that the screen waits for its call. */
const VALID = 60_000
const WAIT = 30_000

interface PendingCallAction {
  callId: CallId
  action: 'answer' | 'decline'
  expiresAt: number
}
export interface CallerOptions {
  callerName?: string
  callType?: string
  callerAvatar?: string
}

let pending: PendingCallAction | undefined
const waiting = limit()

export function stopConnecting() {
  waiting.stop()
  call.connectingCallInfo = null
}

/** Keeps what was chosen for a call that has yet to arrive. */
export function keepAction(callId: CallId, action: PendingCallAction['action'], options: CallerOptions) {
  pending = { callId, action, expiresAt: Date.now() + VALID }
  if (action === 'decline') return
  call.connectingCallInfo = {
    callId,
    callerName: options.callerName ?? '',
    callType: (options.callType || 'audio') as CallType,
    callerAvatar: absolutePhoto(options.callerAvatar),
  }
  waiting.start(WAIT, () => {
    stopConnecting()
    useToast().show('The call has already ended', 'info')
  })
}

/** The person doesn't want to wait any longer: the call is declined as soon as it arrives. */
export function cancelPendingAnswer(): void {
  if (pending?.action === 'answer') pending.action = 'decline'
  stopConnecting()
}

/** What was chosen for the call that has arrived, if anything. Any call uses it up. */
export function takeAction(callId: CallId): PendingCallAction['action'] | undefined {
  if (!pending) return
  const taken = pending
  forgetAction()
  if (Date.now() <= taken.expiresAt && isSameCall(taken.callId, callId)) return taken.action
}

export function forgetAction() {
  pending = undefined
  stopConnecting()
}
