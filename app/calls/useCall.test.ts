import { expect, it, vi } from 'vitest'
import {
  arrive,
  call,
  devices,
  line,
  pass,
  peers,
  place,
  ring,
  settle,
  sounds,
  take,
  talk,
  told,
} from './call-stage.ts'
import { signal } from './scripted-call.ts'
import sessionEnd from './session-end.ts'
import { cancelPendingAnswer, queueCallAction } from './useCall.ts'

const { callState, callId, peerName, incomingCallData, giftRequired, connectingCallInfo } = call

it('places a call, tells the other side where to find this one, and ends it', async () => {
  await place('video')
  peers[0]!.find('a')
  peers[0]!.find('b')
  expect(take()).toEqual(['initiate_call 102'])
  arrive('call_ringing', { call_id: 7 })
  peers[0]!.find('c')
  expect(take()).toEqual(['a', 'b', 'c'].map(name => `webrtc_signal 7 ${name}`))

  // The backend is free to write the id either way.
  arrive('call_accepted', { call_id: '7' })
  expect(callState.value).toBe('ringing-in')
  arrive('webrtc_signal', signal('7', 'ice-candidate', 'early'))
  arrive('webrtc_signal', signal('7', 'answer'))
  arrive('webrtc_signal', signal('7', 'ice-candidate', 'late'))
  await settle()
  expect(peers[0]!.applied).toEqual(['answer', 'early', 'late'])
  peers[0]!.enter('connected')
  arrive('call_started', { call_id: 7 })
  await pass(4.5)
  expect([callState.value, call.callDuration.value]).toEqual(['connected', 4])
  expect(sounds.playConnected).toHaveBeenCalledTimes(1)
  take()
  call.endCall()
  expect(take()).toEqual(['end_call 7 4'])
  expect([told, callState.value, devices.live()]).toEqual([['Call ended'], 'idle', 0])

  await place()
  arrive('call_ringing', { call_id: 8 })
  take()
  call.endCall()
  expect(take()).toEqual(['end_call 8 0'])
})

it('ends a call that was given up before it had an id, and keeps the next one apart', async () => {
  await place()
  call.endCall()
  await place()
  take()
  arrive('call_ringing', { call_id: 1 })
  // What the backend still says of the first doesn't touch the second.
  arrive('call_started', { call_id: 1 })
  arrive('call_rejected', { call_id: 1 })
  arrive('call_ringing', { call_id: 2 })
  expect(take()).toEqual(['end_call 1 0'])
  expect(callId.value).toBe(2)
  arrive('call_rejected', { call_id: 1 })
  arrive('call_ended', { call_id: 1 })
  expect(callState.value).toBe('ringing-out')
  call.endCall()

  // An answer that never came is not waited for, either.
  await place()
  call.endCall()
  await pass(20)
  await place()
  arrive('call_ringing', { call_id: 3 })
  expect(callId.value).toBe(3)
})

it('answers an offer that came as a signal, with all that was said during a long ring', async () => {
  ring(5, { offer: null })
  arrive('webrtc_signal', signal(5, 'ice-candidate', 'a'))
  arrive('webrtc_signal', signal(5, 'offer'))
  arrive('webrtc_signal', signal(6, 'ice-candidate', 'of a stranger'))
  await pass(50)
  void call.acceptCall()
  await settle()
  expect(take()).toEqual(['answer_call 5 accept', 'webrtc_signal 5 answer'])
  expect(peers[0]!.applied).toEqual(['offer', 'a'])
})

it('lets nobody else into a running call', async () => {
  await talk()
  take()
  ring(9)
  arrive('webrtc_signal', signal(9, 'offer'))
  arrive('call_ended', { call_id: 9 })
  await settle()
  expect([peers[0]!.applied, take(), incomingCallData.value]).toEqual([['answer'], [], null])
  expect(callState.value).toBe('connected')
})

const refusals: [object, string | undefined, boolean][] = [
  [{ reason: 'busy' }, 'User is currently in another call.', true],
  [{ reason: 'offline', message: 'Asleep' }, 'Asleep', false],
  [{ reason: 'unreachable' }, "They can't be reached right now. Try again later.", false],
  [{ reason: 'not_matched' }, 'This user only takes calls from matches. Match with them first.', false],
  [{ reason: 'timeout', message: 'unused' }, 'No answer.', false],
  [{}, 'Call declined.', true],
  [{ reason: 'toString', message: 'Not today' }, 'Not today', true],
  [{ reason: 'gift_required' }, undefined, false],
]
it.each(refusals)('a refusal with %j reads "%s"', async (rejection, text, sounds_) => {
  await place('video')
  arrive('call_rejected', rejection)
  expect([callState.value, devices.live(), told]).toEqual(['idle', 0, text ? [text] : []])
  await settle()
  expect(sounds.playDeclined).toHaveBeenCalledTimes(sounds_ ? 1 : 0)
  const gift = { minCents: 1000, callType: 'video', calleeId: 102 }
  expect(giftRequired.value).toEqual(text ? null : gift)
})

it('asks for the microphone once, and switches it off when it comes too late', async () => {
  devices.isAsking = true
  void call.initiateCall(102)
  void call.initiateCall(102)
  // The phone's question may put the app away, which must not cost the connection.
  expect([devices.waiting.length, call.hasOngoingCall()]).toEqual([1, true])
  // Somebody else was faster.
  ring(5)
  void call.initiateCall(102)
  devices.waiting.shift()!.give()
  await settle()
  expect([devices.tracks.length, devices.live()]).toEqual([2, 0])
  void call.acceptCall()
  expect([devices.waiting.length, peerName.value]).toEqual([1, 'Cleo'])
  arrive('call_ended', { call_id: 5 })
  devices.waiting.shift()!.give()
  await settle()
  expect([devices.tracks.length, devices.live(), take(), peers]).toEqual([3, 0, [], []])
})

it('changes the camera on a phone that opens one at a time', async () => {
  await place('video')
  const sender = { track: devices.tracks[1], replaceTrack: vi.fn(async () => {}) }
  Object.assign(peers[0]!, { getSenders: () => [sender] })
  Object.assign(call.localStream.value as MediaStream, { addTrack: vi.fn(), removeTrack: vi.fn() })
  devices.isAsking = true
  const flip = call.flipCamera()
  devices.waiting.shift()!.refuse('NotReadableError')
  await settle()
  expect(devices.tracks[1]!.readyState).toBe('ended')
  devices.waiting.shift()!.give()
  await flip
  expect(sender.replaceTrack).toHaveBeenCalledWith(devices.tracks.at(-1))
  expect(call.isFrontCamera.value).toBe(false)
})

it('changes the camera, and keeps it off when it was', async () => {
  await place('video')
  const sender = { track: devices.tracks[1], replaceTrack: vi.fn(async () => {}) }
  Object.assign(peers[0]!, { getSenders: () => [{ track: devices.tracks[0] }, sender] })
  const own = call.localStream.value as MediaStream
  Object.assign(own, { addTrack: vi.fn(), removeTrack: vi.fn() })
  call.toggleMute()
  call.toggleCamera()
  await call.flipCamera()
  const [microphone, front, back] = devices.tracks
  expect(sender.replaceTrack).toHaveBeenCalledWith(back)
  expect(own.addTrack).toHaveBeenCalledWith(back)
  expect([microphone!.enabled, front!.readyState, back!.enabled]).toEqual([false, 'ended', false])
  expect(call.isFrontCamera.value).toBe(false)
})

it.each([
  ['NotAllowedError', 'video', 'Camera and microphone permission denied. Check your device settings.'],
  ['NotFoundError', 'audio', 'No microphone found on this device'],
  ['NotReadableError', 'audio', 'Camera or microphone is already in use by another app'],
  ['TypeError', 'audio', 'Failed to accept call'],
] as const)('says why a call cannot be taken: %s', async (name, call_type, text) => {
  devices.isAsking = true
  ring(5, { call_type })
  void call.acceptCall()
  devices.waiting[0]!.refuse(name)
  await settle()
  expect([told, callState.value, take()]).toEqual([[text], 'idle', []])
})

it('never lets the connection send later what belongs to now', async () => {
  line.connected = false
  await place()
  expect([told.splice(0), devices.tracks]).toEqual([['Not connected. Please wait...'], []])
  line.connected = true
  await talk()
  take()
  line.connected = false
  peers[0]!.find('lost')
  call.endCall()
  line.connected = true
  arrive('connect')
  expect(take()).toEqual(['end_call 7 0'])
})

it('does what was chosen on the phone before the call had arrived', async () => {
  queueCallAction(5, 'answer', { callerName: 'Cleo' })
  expect(connectingCallInfo.value?.callerName).toBe('Cleo')
  await pass(31)
  expect([connectingCallInfo.value, told.splice(0)]).toEqual([null, ['The call has already ended']])
  ring('5')
  await settle()
  expect(take()[0]).toBe('answer_call 5 accept')
  call.cleanup()

  queueCallAction(6, 'answer')
  cancelPendingAnswer()
  ring(6)
  expect([take(), incomingCallData.value]).toEqual([['answer_call 6 reject'], null])

  queueCallAction(7, 'answer')
  await pass(61)
  ring(7)
  queueCallAction(8, 'answer')
  expect(take()).toEqual([])
  // The choice may also come after the call.
  queueCallAction(7, 'decline')
  expect(take()).toEqual(['answer_call 7 reject'])
})

it('leaves nothing behind for the next person', async () => {
  await place()
  arrive('call_rejected', { reason: 'gift_required' })
  await talk()
  take()
  const beacon = vi.spyOn(navigator, 'sendBeacon').mockReturnValue(true)
  sessionEnd.leave?.('token')
  // The connection may have died in a long sleep without knowing.
  expect(beacon).toHaveBeenCalledOnce()
  expect([take(), devices.live()]).toEqual([['end_call 7 0'], 0])
  queueCallAction(9, 'answer')
  sessionEnd.forget?.()
  expect([giftRequired.value, connectingCallInfo.value]).toEqual([null, null])
  ring(9)
  expect(incomingCallData.value?.call_id).toBe(9)
})
