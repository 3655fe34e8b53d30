/*
 * Plays the events of an iPhone's call screen to the app's calls, and checks what the phone is
 * told in return. The faked plugin keeps listeners by event name in phone.heard and notes reports
 * in phone.asked, so a test fires an event and then reads the reports in order. The listeners are
 * added once, at the first init, and later tests go on using them.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { pass, settle } from '#core/calls/scripted-call.ts'
import { tellSessionEnded } from '#core/page/session-end.ts'
import { call, peers, ring, take } from '../calls/call-stage.ts'
import { useVoipPush } from './useVoipPush.ts'

const phone = vi.hoisted(() => ({
  heard: new Map<string, (data: object) => void>(),
  asked: [] as string[],
  connect: vi.fn(async () => {}),
}))
vi.mock('../native/phone.ts', () => ({
  platform: () => 'ios',
  isNative: () => true,
  hasPlugin: (name: string) => name === 'VoipCall',
  plugin: () => ({
    addListener: async (event: string, heard: (data: object) => void) => phone.heard.set(event, heard),
    register: async () => {},
    reportMuted: async ({ muted }: { muted: boolean }) => phone.asked.push(muted ? 'muted' : 'heard'),
    getVoipToken: async () => ({}),
    reportAnswered: async ({ callId }: { callId: string }) => phone.asked.push(`answered ${callId}`),
    endCall: async ({ callId, reason }: Record<string, string>) => phone.asked.push(`${reason} ${callId}`),
  }),
}))
vi.mock('../realtime/bridge.ts', () => ({ connect: phone.connect }))

/** Something happens on the system's call screen. */
async function happen(event: string, call_id: string) {
  phone.heard.get(event)!({ call_id })
  await settle()
}
beforeEach(async () => {
  localStorage.setItem('jwt', 'token')
  phone.asked.length = 0
  await useVoipPush().init()
})

test('a push that wakes the app fetches the call, whose end takes it off the system screen', async () => {
  await happen('voipCallReceived', '7')
  // The socket isn't connected, so the push itself has to bring the connection back.
  expect(phone.connect).toHaveBeenCalledTimes(1)
  ring(7)
  await happen('voipCallAnswered', '7')
  // An accepted call stays at ringing-in until its peer connects, but the phone hears of the
  // answer at once.
  expect([call.callState.value, phone.asked]).toEqual(['ringing-in', ['answered 7']])
  peers[0]!.enter('connected')
  call.endCall()
  await settle()
  expect(phone.asked.at(-1)).toBe('remoteEnded 7')
})

test('an answer waits for its call, unless the person hangs up before it comes', async () => {
  await happen('voipCallAnswered', '8')
  ring(8)
  await settle()
  expect(call.callState.value).toBe('ringing-in')
  await happen('voipCallEnded', '8')
  expect(call.callState.value).toBe('idle')
  // Empties the list of what was sent, so that the comparison below sees call 9 alone.
  take()

  await happen('voipCallAnswered', '9')
  // No call 9 has come yet, so there is nothing to end: the pending answer is cancelled, and the
  // late call gets a rejection.
  await happen('voipCallEnded', '9')
  await pass(1)
  ring(9)
  await settle()
  expect([call.callState.value, take()]).toEqual(['idle', ['answer_call 9 reject']])
})

test('the system screen lets go of a call that is over, or taken in the app, before its push', async () => {
  ring(11)
  call.declineCall()
  await happen('voipCallReceived', '11')
  // The push handler notes the call as shown before it checks whether it is over; otherwise
  // closing would find nothing to end.
  expect(phone.asked).toEqual(['remoteEnded 11'])

  ring(12)
  await call.acceptCall()
  await happen('voipCallReceived', '12')
  // When the app took the call, the system screen didn't show it yet, so the push handler has to
  // make up for the report.
  expect(phone.asked.at(-1)).toBe('answered 12')
  call.endCall()
  await settle()

  // Answered on a locked phone, while the caller had already gone.
  await happen('voipCallAnswered', '13')
  // Long enough for the wait to be given up, which closes the call on the system's screen.
  await pass(30)
  await settle()
  expect(phone.asked.at(-1)).toBe('remoteEnded 13')
})

test('the system screen lets go of a call that another one has replaced', async () => {
  await happen('voipCallReceived', '20')
  ring(20)
  await settle()
  ring(21)
  await settle()
  // Call 21 came without a push, so the system's screen never showed it and hears nothing of it.
  expect(phone.asked).toEqual(['remoteEnded 20'])
  call.declineCall()
  await settle()
})

test('the two buttons that mute a call show the same', async () => {
  await happen('voipCallReceived', '30')
  ring(30)
  await happen('voipCallAnswered', '30')
  // Fired directly, since happen passes on nothing but the id.
  phone.heard.get('voipCallMuted')!({ call_id: '30', muted: true })
  await settle()
  // No "muted" among the reports: what the phone itself has said is not echoed back to it.
  expect([call.isMuted.value, phone.asked]).toEqual([true, ['answered 30']])
  call.toggleMute()
  await settle()
  expect(phone.asked.at(-1)).toBe('heard')
  call.endCall()
  await settle()
  take()
})

test('the phone stops ringing for somebody whose session is over', async () => {
  await happen('voipCallReceived', '14')
  tellSessionEnded()
  // Ending the session closes 14; without the stored token, 15 and 16 are closed as soon as they
  // arrive.
  localStorage.clear()
  await happen('voipCallReceived', '15')
  await happen('voipCallAnswered', '16')
  expect(phone.asked).toEqual(['remoteEnded 14', 'remoteEnded 15', 'remoteEnded 16'])
})
