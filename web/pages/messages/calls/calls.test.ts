/*
 * Exercises calls from this page against a fake window: fetch answers with the preflight a test
 * has set, the outbox records likes, and placeCall is a mock. Each test starts with Ben (user 2)
 * open and often moves on to Cleo (user 3) while something is pending, to show that calls, likes
 * and gates stay with the person they began with. Call state lives in modules and outlasts a test,
 * so the setup and its cleanup bring it back to rest.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { conversations } from '#core/chat/own-conversations.ts'
import type { CallPlacer } from '#core/globals/web-calls.ts'
import type { CallPreflight } from '#core/records/calls.ts'
import { scriptOutbox } from '#web/outbox/scripted-outbox.ts'
import { FakeConnection } from '#web/realtime/fake-connection.ts'
import { socket } from '../connection/connection.ts'
import { selectConversation } from '../conversations/open.ts'
import { state } from '../state.ts'
import { messageOf, openPage, personOf } from '../test-page.ts'
import { closeMatchGate, known, likeFromMatchGate, matchGate } from './gate.ts'
import { noteAnswer, openCaller, openEarlier } from './meanwhile.ts'
import { failureText, tellHere } from './outcomes.ts'
import { answerAddress, startCall } from './start.ts'
import { useCalls } from './useCalls.ts'

const [ben, cleo] = [personOf(2), personOf(3)]
let page: ReturnType<typeof openPage>
let preflight: Partial<CallPreflight> | number
let likes: unknown[]
let status: string
const placeCall = vi.fn(async () => {})

beforeEach(async () => {
  vi.useFakeTimers()
  await vi.advanceTimersByTimeAsync(2000)
  page = openPage(path => (path.includes('conversation') ? [messageOf(1, 2, 1)] : []))
  preflight = { can_call: true }
  likes = []
  status = 'liked'
  placeCall.mockClear()
  // A number stands for a failed request with that status, an object for the service's answer.
  vi.stubGlobal('fetch', async () =>
    typeof preflight === 'number' ? new Response('', { status: preflight }) : Response.json(preflight),
  )
  // The status is read when the like arrives, so a test can turn 'liked' into 'match' halfway
  // through.
  scriptOutbox(like => {
    likes.push(like)
    return { status }
  })
  vi.stubGlobal('globalCallManager', { isInActiveCall: () => false, placeCall } as Partial<CallPlacer>)
  socket.value = Object.assign(new FakeConnection(), { connected: true })
  // The gate is one object for the whole module, and a person left in it would show up in the next
  // test.
  closeMatchGate()
  await selectConversation(ben)
  // Lets the 1000 ms rest that follows a placed call run out, or startCall would turn away the
  // next test's first press.
  return () => vi.advanceTimersByTimeAsync(2000).then(() => vi.useRealTimers())
})

it('calls whoever was open at the press, once', async () => {
  // The first press sets its flag before it first waits, so the second is turned away although
  // isInActiveCall still says false.
  const calls = [startCall('video'), startCall('video')]
  await selectConversation(cleo)
  await Promise.all(calls)
  expect(placeCall.mock.calls).toEqual([
    [2, 'video', expect.objectContaining({ profileSecureId: 'profile-2' })],
  ])
  // The refusal comes first because the first press announces its call only after the preflight
  // has been answered.
  expect(page.toasts).toEqual(['Call is already active or being initiated...', 'Initiating video call...'])
  // Ben's answer came when Cleo was open, so it isn't kept as hers.
  expect(known.callPreflight).toBeNull()
})

it('calls whoever got the gift for it, whoever is open by then', async () => {
  const page = effectScope()
  // The scope stands in for a mounted component, and stopping it ends the watcher that useCalls
  // starts.
  page.run(useCalls)
  await selectConversation(cleo)
  const callee = { userId: 2, profileSecureId: 'profile-2', nickname: 'Ben', profileImage: '' }
  window.dispatchEvent(new CustomEvent('call-gift-sent', { detail: { callType: 'audio', callee } }))
  // No time passes here, but the promises that startCall awaits get to settle.
  await vi.advanceTimersByTimeAsync(0)
  expect(placeCall).toHaveBeenCalledWith(2, 'audio', expect.objectContaining({ name: 'Ben' }))
  page.stop()
})

it.each([
  [{}, 1],
  [{ isInActiveMinimizedCall: () => true }, 0],
  [{ currentIncomingCall: {} }, 0],
])('Escape ends the call that covers the page, and is meant for something else with %o', (more, ends) => {
  const endActiveCall = vi.fn()
  vi.stubGlobal('globalCallManager', { isInActiveCall: () => true, endActiveCall, ...more })
  const page = effectScope()
  page.run(useCalls)
  window.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }))
  expect(endActiveCall).toHaveBeenCalledTimes(ends)
  page.stop()
})

it('places the call that the address asks for only to whoever it opened', async () => {
  answerAddress('audio')
  await selectConversation(cleo)
  // 800 ms is the pause before an address may start its call. The first wish was for Ben, so it
  // lapses with Cleo open; the second is made with her open and goes through.
  await vi.advanceTimersByTimeAsync(800)
  expect(placeCall).not.toHaveBeenCalled()
  answerAddress('audio')
  await vi.advanceTimersByTimeAsync(800)
  expect(placeCall).toHaveBeenCalledWith(3, 'audio', expect.anything())
})

// Columns: the service's answer, whether a call is placed, and the gate's hasLiked, or null where
// no gate opened. A 500 lets the call through, as does a missing gift, which is dealt with when
// the call is refused.
it.each([
  [500, true, null],
  [{ can_call: false, reason: 'gift_required' as const }, true, null],
  [{ can_call: false, reason: 'match_required' as const, has_liked: true }, false, true],
  [{ can_call: false, reason: 'not_accepting' as const }, false, null],
])('asks first whether a call may be placed: %o', async (answer, isPlaced, hasLiked) => {
  preflight = answer
  await startCall('audio')
  expect([placeCall.mock.calls.length > 0, matchGate.person && matchGate.hasLiked]).toEqual([
    isPlaced,
    hasLiked,
  ])
})

it('likes the person of the gate, whoever is open by then', async () => {
  preflight = { can_call: false, reason: 'match_required' }
  await startCall('audio')
  // The second press finds liking already set and sends nothing, hence a single like below.
  const sent = [likeFromMatchGate(), likeFromMatchGate()]
  await selectConversation(cleo)
  await Promise.all(sent)
  expect(likes).toEqual([{ target_profile_secure_id: 'profile-2', interaction_type: 'like' }])
  expect([known.callPreflight, page.toasts.at(-1)]).toEqual([
    null,
    'Liked! Calls unlock when Person 2 likes you back.',
  ])
  // A like without a match leaves the gate open and ready for another press; only the match closes
  // it.
  status = 'match'
  await likeFromMatchGate()
  expect(matchGate.person).toBeNull()
})

it('shows the caller during the call, and goes back unless the person has gone elsewhere', async () => {
  const caller = { callerId: 3, callerProfileSecureId: 'profile-3', callerName: 'Cleo', callerAvatar: null }
  const call = { callId: 1, callType: 'audio' as const, ...caller }
  const open = () => state.selectedConversation?.other_user_id
  noteAnswer(call)
  // Nobody reads anything below the call.
  expect(open()).toBe(2)
  openCaller()
  expect([open(), state.selectedConversation?.status]).toEqual([3, 'in_call'])
  // The list has a newer Ben than the one remembered at the answer, and going back must prefer it.
  conversations.become([personOf(2, { status: 'online' })])
  openEarlier()
  expect([open(), state.selectedConversation?.status]).toEqual([2, 'online'])
  noteAnswer(call)
  openCaller()
  await selectConversation(personOf(4))
  // The answer was used up by the first openCaller, so this one can't pull the person away from
  // user 4.
  openCaller()
  openEarlier()
  expect(open()).toBe(4)
  // A later one, from whoever is open anyway, leads nowhere.
  await selectConversation(cleo)
  noteAnswer(call)
  openCaller()
  // Cleo was open before the call was shown, so no earlier conversation was noted to go back to.
  openEarlier()
  expect(open()).toBe(3)
})

it('words refusals and failures', () => {
  const callee = { userId: 2, profileSecureId: '', nickname: '', profileImage: '' }
  const refuse = (rejection: object) => tellHere({ kind: 'refused', rejection }, callee, 'video')
  // Every plain object inherits a toString, so this reason checks that only the table's own
  // entries count as texts.
  for (const reason of ['busy', 'not_matched', 'toString']) refuse({ reason })
  refuse({ message: 'Not now' })
  expect(page.toasts).toEqual([
    'User is busy in another call.',
    'This user only takes calls from matches. Match with them first.',
    'Call was declined.',
    'Not now',
  ])
  expect(failureText(new DOMException('', 'NotFoundError'), 'audio')).toBe(
    'No microphone found. Please connect a microphone.',
  )
  expect(failureText(new DOMException('', 'NotFoundError'), 'video')).toBe(
    'No camera/microphone found. Please connect a device.',
  )
})
