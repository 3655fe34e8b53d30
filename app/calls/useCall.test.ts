/*
 * Checks what a person sees and what the other side is told when calls fail or the session ends.
 * The tests drive the calls through the shared stage: they place or ring a call, let events
 * arrive, then compare state, live devices, shown texts and sent messages.
 */
import { expect, it, vi } from 'vitest'
import { settle } from '#core/calls/scripted-call.ts'
import { tellSessionEnded, tellSessionEnds } from '#core/page/session-end.ts'
import { arrive, call, devices, place, ring, sounds, take, told } from './call-stage.ts'
import { queueCallAction } from './useCall.ts'

/**
 * Each row holds the rejection, the expected text and whether the declined sound plays. A known
 * reason such as "timeout" beats the message sent along, while "toString" must count as unknown.
 */
const refusals: [object, string, boolean][] = [
  [{ reason: 'busy' }, 'User is currently in another call.', true],
  [{ reason: 'offline', message: 'Asleep' }, 'Asleep', false],
  [{ reason: 'unreachable' }, "They can't be reached right now. Try again later.", false],
  [{ reason: 'not_matched' }, 'This user only takes calls from matches. Match with them first.', false],
  [{ reason: 'timeout', message: 'unused' }, 'No answer.', false],
  [{}, 'Call declined.', true],
  [{ reason: 'toString', message: 'Not today' }, 'Not today', true],
]
it.each(refusals)('a refusal with %j reads "%s"', async (rejection, text, isHeard) => {
  await place('video')
  arrive('call_rejected', rejection)
  // Checked before anything settles: the call must be over and its devices released as soon as the
  // refusal arrives. The sound may come later.
  expect([call.callState.value, devices.live(), told]).toEqual(['idle', 0, [text]])
  await settle()
  expect(sounds.playDeclined).toHaveBeenCalledTimes(isHeard ? 1 : 0)
})

it.each([
  ['NotAllowedError', 'video', 'Camera and microphone permission denied. Check your device settings.'],
  ['NotFoundError', 'audio', 'No microphone found on this device'],
  ['NotReadableError', 'audio', 'Camera or microphone is already in use by another app'],
  ['TypeError', 'audio', 'Failed to accept call'],
] as const)('says why a call cannot be taken: %s', async (name, call_type, text) => {
  // Holds the media request open, so that the test can refuse it with the chosen error name.
  devices.isAsking = true
  ring(5, { call_type })
  void call.acceptCall()
  devices.waiting[0]!.refuse(name)
  await settle()
  expect([told, call.callState.value, take()]).toEqual([[text], 'idle', []])
})

it('tells the other side when the session ends, and leaves nothing behind for the next person', async () => {
  await place()
  // This refusal leaves a gift requirement behind, which the end of the session has to clear.
  arrive('call_rejected', { reason: 'gift_required' })
  await place()
  arrive('call_ringing', { call_id: 7 })
  take()
  const beacon = vi.spyOn(navigator, 'sendBeacon').mockReturnValue(true)
  tellSessionEnds('token')
  // The connection may have died in a long sleep without knowing.
  expect(beacon).toHaveBeenCalledOnce()
  expect([take(), devices.live()]).toEqual([['end_call 7 0'], 0])
  // Queued between the two steps of the session's end, so the second step must drop it: call 9
  // then rings as an ordinary incoming call.
  queueCallAction(9, 'answer')
  tellSessionEnded()
  expect([call.giftRequired.value, call.connectingCallInfo.value]).toEqual([null, null])
  ring(9)
  expect(call.incomingCallData.value?.call_id).toBe(9)
})
