/*
 * Tells the person how a call came out, mostly as a toast. The outcome's kind picks its teller
 * from one table; a failure first gets its text from the kind of media fault, a refusal from its
 * rejection. When the other side leaves, the farewell shown in the call's place takes over from
 * the toast.
 */
import type { CallOutcome } from '#core/calls/host.ts'
import { mediaFault } from '#core/calls/media.ts'
import { useToast } from '#ui/useToast.ts'
import { bidFarewell } from './farewell.ts'
import { refusalOf } from './refusals.ts'
import { useNativeAudio } from './useNativeAudio.ts'

type Failure = Extract<CallOutcome, { kind: 'failed' }>

/** Why a call can't begin. */
function failureText({ error, callType, isCaller }: Failure): string {
  const isVideo = callType === 'video'
  const texts = {
    refused: `${isVideo ? 'Camera and microphone' : 'Microphone'} permission denied. Check your device settings.`,
    missing: `No ${isVideo ? 'camera or ' : ''}microphone found on this device`,
    busy: 'Camera or microphone is already in use by another app',
  }
  const fault = mediaFault(error)
  // Without a known media fault, the text depends on the side: the caller failed to start, the one
  // called failed to accept.
  return fault ? texts[fault] : isCaller ? 'Failed to start call' : 'Failed to accept call'
}

const { show, showOnce } = useToast()
/**
 * Mapped over the kinds, so that a new kind of outcome doesn't compile until it has a teller, and
 * each teller gets just the fields of its own kind.
 */
const tellers: { [Kind in CallOutcome['kind']]: (outcome: Extract<CallOutcome, { kind: Kind }>) => void } = {
  offline: () => show('Not connected. Please wait...', 'error'),
  failed: failure => show(failureText(failure), 'error'),
  refused({ rejection }) {
    const { text, sounds } = refusalOf(rejection)
    showOnce(text, 'info')
    // The sound isn't waited for, and some refusals stay silent.
    if (sounds) void useNativeAudio().playDeclined()
  },
  unanswered: () => showOnce('No answer.', 'info'),
  ended: () => show('Call ended', 'info'),
  left: ({ name }) => bidFarewell(name),
  lost: ({ wasConnected }) =>
    show(
      wasConnected ? 'Call lost — connection failed' : 'Call connection failed. Please try again.',
      'error',
    ),
  // An empty name gives 'Missed call from Someone'.
  missed: ({ name }) => showOnce(`Missed call from ${name || 'Someone'}`, 'info'),
  cancelled: ({ name }) => showOnce(`${name || 'Caller'} cancelled the call`, 'info'),
  elsewhere: () => showOnce('Call answered on another device', 'info'),
  gone: () => show('The call has already ended', 'info'),
}

/** Tells the person what became of a call. */
export const tellOutcome = <Outcome extends CallOutcome>(outcome: Outcome) =>
  (tellers[outcome.kind] as (outcome: Outcome) => void)(outcome)
