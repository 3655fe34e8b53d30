/*
 * Plays the backend, the devices and the other side against `Calls`, and checks what is sent, what
 * the record shows and what the person is told. Each `take()` hands over what was sent since the
 * last one, so a bare `take()` clears away the steps before. With `devices.isAsking` set, a
 * request for camera or microphone stays in `devices.waiting` until the test gives or refuses it,
 * which leaves room for events in between.
 */
import { expect, it, vi } from 'vitest'
import {
  arrive,
  calls,
  devices,
  done,
  line,
  peers,
  place,
  record,
  ring,
  take,
  talk,
  told,
} from './call-stage.ts'
import { isOngoing } from './record.ts'
import { pass, settle, signal } from './scripted-call.ts'

it('places a call, tells the other side where to find this one, and ends it', async () => {
  await place('video')
  peers[0]!.find('a')
  peers[0]!.find('b')
  // Candidates can't be addressed before the call has an id, so `a` and `b` are held back until
  // `call_ringing` brings 7.
  expect(take()).toEqual(['initiate_call 102'])
  arrive('call_ringing', { call_id: 7 })
  peers[0]!.find('c')
  expect(take()).toEqual(['a', 'b', 'c'].map(name => `webrtc_signal 7 ${name}`))

  // The backend is free to write the id either way.
  arrive('call_accepted', { call_id: '7' })
  expect(record.callState).toBe('ringing-in')
  arrive('webrtc_signal', signal('7', 'ice-candidate', 'early'))
  arrive('webrtc_signal', signal('7', 'answer'))
  arrive('webrtc_signal', signal('7', 'ice-candidate', 'late'))
  await settle()
  expect(peers[0]!.applied).toEqual(['answer', 'early', 'late'])
  peers[0]!.enter('connected')
  arrive('call_started', { call_id: 7 })
  // A late word of the answer changes nothing any more.
  arrive('call_accepted', { call_id: 7 })
  // The wall clock jumps back an hour, yet 4.5 seconds later the duration has to read 4: it counts
  // whole seconds and must not depend on the system time.
  vi.setSystemTime(Date.now() - 3_600_000)
  await pass(4.5)
  expect([record.callState, record.callDuration]).toEqual(['connected', 4])
  expect(done.filter(sound => sound === 'connected')).toHaveLength(1)
  take()
  calls.end()
  expect(take()).toEqual(['end_call 7 4'])
  expect([told, record.callState, devices.live(), done.at(-1)]).toEqual([
    ['ended'],
    'idle',
    0,
    'keep nothing',
  ])

  await place()
  arrive('call_ringing', { call_id: 8 })
  take()
  calls.end()
  expect(take()).toEqual(['end_call 8 0'])
})

it('ends a call that was given up before it had an id, and keeps the next one apart', async () => {
  await place()
  calls.end()
  await place()
  take()
  // Ids go to placed calls in the order of placing. The first `call_ringing` therefore belongs to
  // the call given up, which is ended with duration 0, and 2 names the second.
  arrive('call_ringing', { call_id: 1 })
  // What the backend still says of the first doesn't touch the second.
  arrive('call_started', { call_id: 1 })
  // The second call has no id yet, so a refusal with an unknown id would be taken for its own.
  // Only because 1 is already in `closed` is it ignored.
  arrive('call_rejected', { call_id: 1 })
  arrive('call_ringing', { call_id: 2 })
  expect(take()).toEqual(['end_call 1 0'])
  expect(record.callId).toBe(2)
  arrive('call_rejected', { call_id: 1 })
  arrive('call_ended', { call_id: 1 })
  expect(record.callState).toBe('ringing-out')
  calls.end()

  // An answer that never came is not waited for, either.
  await place()
  calls.end()
  // After 20 seconds the unnamed call is no longer expected, so 3 goes to the new call and not to
  // the one given up.
  await pass(20)
  await place()
  arrive('call_ringing', { call_id: 3 })
  expect(record.callId).toBe(3)
  // Placed in another window of the same person.
  arrive('call_ringing', { call_id: 4 })
  expect(record.callId).toBe(3)
})

it('answers an offer that came as a signal, with all that was said during a long ring', async () => {
  ring(5, { offer: null })
  arrive('webrtc_signal', signal(5, 'ice-candidate', 'a'))
  arrive('webrtc_signal', signal(5, 'offer'))
  arrive('webrtc_signal', signal(6, 'ice-candidate', 'of a stranger'))
  await pass(50)
  // Without an offer the call is accepted first, and the answer follows from the signals kept
  // while it rang. The candidate came before the offer but is applied after it, as a peer needs
  // the remote description first.
  void calls.accept()
  await settle()
  expect(take()).toEqual(['answer_call 5 accept', 'webrtc_signal 5 answer'])
  expect(peers[0]!.applied).toEqual(['offer', 'a'])
})

it('lets nobody else into a running call', async () => {
  await talk()
  take()
  // This host doesn't set `ringsAlways`, so 9 never rings during the call. `accept()` then turns
  // into a decline that finds nothing to decline, and nothing is sent.
  ring(9)
  arrive('webrtc_signal', signal(9, 'offer'))
  for (const event of ['call_ended', 'call_timeout', 'call_answered_elsewhere', 'call_rejected'] as const)
    arrive(event, { call_id: 9 })
  await calls.accept()
  calls.decline()
  await settle()
  expect([peers[0]!.applied, take(), record.incomingCallData]).toEqual([['answer'], [], null])
  expect([record.callState, devices.live()]).toEqual(['connected', 1])
})

it.each([
  ['call_ended', 'left'],
  ['call_timeout', undefined],
  ['call_answered_elsewhere', 'elsewhere'],
] as const)(
  'an answer that is still being prepared ends with %s, and nothing is sent',
  async (event, kind) => {
    devices.isAsking = true
    ring(5)
    void calls.accept()
    arrive(event, { call_id: 6 })
    expect(record.isPreparingMedia).toBe(true)
    arrive(event, { call_id: 5 })
    // The microphone is given only after the call is over. Its track still comes into being, so it
    // has to be stopped at once, and no peer may be opened.
    devices.waiting.shift()!.give()
    await settle()
    expect([devices.tracks.length, devices.live(), take(), peers]).toEqual([1, 0, [], []])
    expect([record.callState, told]).toEqual(['idle', kind ? [kind] : []])
  },
)

it('rings on where the microphone is refused, and can be taken once it is allowed', async () => {
  devices.isAsking = true
  ring(5, { offer: null })
  void calls.accept()
  // The offer arrives while the first answer still waits for the microphone. It has to outlive
  // that failed attempt, because the second `accept()` answers from it.
  arrive('webrtc_signal', signal(5, 'offer'))
  devices.waiting.shift()!.refuse('NotAllowedError')
  await settle()
  expect([told, record.callState, record.incomingCallData?.call_id, take()]).toEqual([
    ['failed'],
    'idle',
    5,
    [],
  ])
  void calls.accept()
  devices.waiting.shift()!.give()
  await settle()
  expect(take()).toEqual(['answer_call 5 accept', 'webrtc_signal 5 answer'])
})

it('asks for the microphone once, and switches it off when it comes too late', async () => {
  devices.isAsking = true
  void calls.place(102)
  void calls.place(102)
  // The phone's question may put the app away, which must not cost the connection.
  expect([devices.waiting.length, isOngoing(record)]).toEqual([1, true])
  // Somebody else was faster.
  ring(5)
  void calls.place(102)
  devices.waiting.shift()!.give()
  await settle()
  // A video call opens two tracks. Both arrive after `ring(5)` has ended the attempt to call, so
  // both are stopped.
  expect([devices.tracks.length, devices.live()]).toEqual([2, 0])
  void calls.accept()
  // The one open question comes from `accept()`: the `place` made while 5 was ringing asked for
  // nothing.
  expect([devices.waiting.length, record.peerName]).toEqual([1, 'Cleo'])
})

it('rings nobody once its caller has thought better of it, though the microphone comes later', async () => {
  devices.isAsking = true
  void calls.place(102)
  // The state is still `idle` here, so `isAsking` alone lets `end()` work, and there is no call to
  // report to the backend.
  calls.end()
  devices.waiting.shift()!.give()
  await settle()
  expect([devices.live(), take(), told, isOngoing(record)]).toEqual([0, [], ['ended'], false])
})

it('asks for a gift where the callee wants one, and for nothing else', async () => {
  await place('video')
  // No minimum is given, so `minCents` falls back to 1000. The gift question replaces the message,
  // which leaves `told` empty.
  arrive('call_rejected', { reason: 'gift_required' })
  expect([record.callState, devices.live(), told]).toEqual(['idle', 0, []])
  expect(record.giftRequired).toMatchObject({ minCents: 1000, callType: 'video', calleeId: 102, name: 'Ben' })
})

it('changes the camera, also on a phone that opens one at a time, and keeps it off when it was', async () => {
  await talk('video')
  const [, front] = devices.tracks
  devices.isAsking = true
  let flip = calls.flipCamera()
  // The back camera can't be opened while the front one runs. The front track is stopped and the
  // camera asked for a second time.
  devices.waiting.shift()!.refuse('NotReadableError')
  await settle()
  expect(front!.readyState).toBe('ended')
  devices.waiting.shift()!.give()
  await flip
  const back = devices.tracks.at(-1)
  expect([record.isFrontCamera, peers[0]!.sending.video === (back as unknown)]).toEqual([false, true])

  devices.isAsking = false
  calls.toggleMute()
  calls.toggleCamera()
  flip = calls.flipCamera()
  await flip
  // In order: microphone, first front camera, back camera, second front camera. The first front
  // one was stopped while still enabled, and the last starts disabled because the camera was off
  // during the flip.
  expect(devices.tracks.map(({ enabled }) => enabled)).toEqual([false, true, false, false])
  expect([back!.readyState, devices.live(), record.isFrontCamera]).toEqual(['ended', 2, true])
  expect(peers[0]!.sending.video).toBeNull()
  calls.toggleCamera()
  expect(peers[0]!.sending.video).toBe(devices.tracks.at(-1))
})

it('sends black, then nothing when the camera is off, and notices the same of the other side', async () => {
  await talk('video')
  calls.toggleCamera()
  expect(peers[0]!.sending.video).toMatchObject({ enabled: false })
  for (const _ of [1, 2, 3]) {
    peers[0]!.heard++
    peers[0]!.frames += 20
    await pass(1)
  }
  expect([peers[0]!.sending.video, record.isPeerCameraOff]).toEqual([null, false])
  // Sound goes on but no frame comes for three seconds, which counts as a camera switched off. A
  // single new frame takes that back.
  for (const _ of [1, 2, 3]) {
    peers[0]!.heard++
    await pass(1)
  }
  expect(record.isPeerCameraOff).toBe(true)
  peers[0]!.frames++
  await pass(1)
  expect(record.isPeerCameraOff).toBe(false)
})

it('never lets the connection send later what belongs to now', async () => {
  line.connected = false
  await place()
  expect([told.splice(0), devices.tracks]).toEqual([['offline'], []])
  line.connected = true
  await talk()
  take()
  line.connected = false
  // A candidate found while offline must not be sent after the reconnect, whereas `end_call` waits
  // for `connect`, so that the backend still learns of the end.
  peers[0]!.find('lost')
  calls.end()
  line.connected = true
  arrive('connect')
  expect(take()).toEqual(['end_call 7 0'])
})

it('does what was chosen on the phone before the call had arrived', async () => {
  calls.choose(5, 'answer', { callerName: 'Cleo' })
  expect(record.connectingCallInfo?.callerName).toBe('Cleo')
  // The screen stops waiting after 30 seconds, but the choice stays valid for 60, so a call that
  // arrives after 31 is still answered.
  await pass(31)
  expect([record.connectingCallInfo, told.splice(0)]).toEqual([null, ['gone']])
  ring('5')
  await settle()
  expect(take()[0]).toBe('answer_call 5 accept')
  calls.finish()

  // Nobody waits for a caller who has given up meanwhile.
  calls.choose(9, 'answer')
  arrive('call_ended', { call_id: 9 })
  expect([record.connectingCallInfo, told.splice(0)]).toEqual([null, ['gone']])

  calls.choose(6, 'answer')
  // Cancelling turns the kept answer into a decline, which is sent as soon as 6 arrives.
  calls.cancelChoice()
  ring(6)
  expect([take(), record.incomingCallData]).toEqual([['answer_call 6 reject'], null])

  calls.choose(7, 'answer')
  // One second past the 60 that a choice is valid, 7 simply rings. The answer chosen for 8 is kept
  // for that call and doesn't touch 7.
  await pass(61)
  ring(7)
  calls.choose(8, 'answer')
  expect(take()).toEqual([])
  // The choice may also come after the call.
  calls.choose(7, 'decline')
  expect(take()).toEqual(['answer_call 7 reject'])
})
