/*
 * Checks when a call is given up and when its link is repaired. The helpers bring a call to a
 * certain point, as caller with id 7 or as callee with id 5, and the tests then let seconds pass
 * and compare the record, what the person was told and what was sent.
 */
import { expect, it } from 'vitest'
import { arrive, calls, devices, line, peers, place, record, ring, take, talk, told } from './call-stage.ts'
import { isOngoing } from './record.ts'
import { pass, settle, signal } from './scripted-call.ts'

type Step = 'call_ringing' | 'call_accepted' | 'call_started'
async function placeUntil(...events: Step[]) {
  await place()
  for (const event of events) arrive(event, { call_id: 7 })
}
async function takeCall() {
  ring(5)
  await calls.accept()
  arrive('call_started', { call_id: 5 })
}
async function loseLink() {
  await talk()
  // With the line down, `Link.tend` returns before it offers anything, so only the ten-second
  // limit is at work.
  line.connected = false
  peers[0]!.enter('disconnected')
}
const limits: [string, () => unknown, number, string, string[]][] = [
  ['nobody answers', () => placeUntil('call_ringing'), 60, 'unanswered', ['end_call 7 0']],
  ['the end of a ring got lost', () => ring(5), 70, 'missed', []],
  ['the callee has vanished', () => placeUntil('call_ringing', 'call_accepted'), 15, 'lost', []],
  ['nobody is behind the answer', () => placeUntil('call_started'), 15, 'lost', []],
  ['the caller has vanished', takeCall, 15, 'lost', []],
  ['the link breaks', loseLink, 10, 'lost', []],
]
it.each(limits)('gives up when %s', async (_, begin, seconds, text, said) => {
  await begin()
  // One second short of the limit the call must still stand, which pins the limit to the second.
  await pass(seconds - 1)
  expect([isOngoing(record), told]).toEqual([true, []])
  take()
  await pass(1)
  expect([isOngoing(record), told, take(), devices.live()]).toEqual([false, [text], said, 0])
})

it('finds a new way when the other side falls silent, and says so until it is heard', async () => {
  await talk()
  for (const _ of [1, 2, 3]) {
    peers[0]!.heard++
    await pass(1)
  }
  take()
  expect(peers[0]!.createOffer).toHaveBeenCalledTimes(1)
  // Sound last came at second 3. Silence is 1000 at second 4, still allowed, then 2000 and 3000:
  // one new offer, said twice.
  await pass(3)
  expect(peers[0]!.createOffer).toHaveBeenLastCalledWith({ iceRestart: true })
  expect(take()).toEqual(['webrtc_signal 7 offer', 'webrtc_signal 7 offer'])
  peers[0]!.enter('disconnected')
  expect(record.isReconnecting).toBe(true)
  arrive('webrtc_signal', signal(7, 'answer'))
  await settle()
  peers[0]!.enter('connected')
  peers[0]!.heard++
  // Longer than the ten seconds that "disconnected" had started, so that limit must have been
  // stopped.
  await pass(20)
  expect([record.callState, record.isReconnecting, told]).toEqual(['connected', false, []])
  // The browser may say "failed" before the time is up.
  peers[0]!.enter('disconnected')
  peers[0]!.enter('failed')
  expect(told).toEqual(['lost'])
})
