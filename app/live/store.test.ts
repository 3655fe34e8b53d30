/*
 * Plays socket events and HTTP replies to the app-wide store of live streams and checks what it
 * sends, lists and reports. The store is made once for all tests, so each begins by telling it
 * that the session ended, with emptied mocks and fake timers. Replies come from `get` and `patch`,
 * events from `arrive`, and what the store sends lands in `emit`.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { tellSessionEnded } from '#core/page/session-end.ts'
import type { LiveSession } from '#core/records/live.ts'
import { scriptedConnection } from '../realtime/scripted-connection.ts'
import { attachPending } from '../realtime/useSocket.ts'
import { useProfile } from '../session/useProfile.ts'
import { useLiveList } from './browse/useLiveList.ts'
import { useLiveSessions } from './useLiveSessions.ts'

const store = useLiveSessions()
const get = vi.fn()
const patch = vi.fn()
const { connection, arrive } = scriptedConnection()
const emit = vi.fn()
connection.emit = emit
/**
 * Every id gets a host of its own, so a session counts as somebody else's unless a test names the
 * host.
 */
const session = (id: number, more: Partial<LiveSession> = {}) =>
  ({ live_session_id: id, host_profile_secure_id: `host-${id}`, viewer_count: 1, ...more }) as LiveSession
const ids = () => store.sessions.value.map(one => one.live_session_id)

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('GlobalSocketManager', { socket: connection })
  vi.stubGlobal('ApiUtils', { get, patch })
  // The first test sets this to false; the others need to start connected.
  connection.connected = true
  emit.mockClear()
  get.mockReset()
  patch.mockReset()
  tellSessionEnded()
})
afterEach(() => void vi.useRealTimers())

it('tells of coming and going once the connection is back, in order, unless that takes too long', () => {
  connection.connected = false
  store.emitJoin(7)
  store.emitLeave(7)
  // One millisecond short of the ten seconds after which a waiting message is dropped.
  vi.advanceTimersByTime(9999)
  expect(emit).not.toHaveBeenCalled()
  arrive('connect')
  // The order matters: with the join sent last, the server would be told of somebody coming who
  // has already left.
  expect(emit.mock.calls).toEqual([
    ['live:join', { session_id: 7 }],
    ['live:leave', { session_id: 7 }],
  ])
  store.emitPreviewJoin(8)
  vi.advanceTimersByTime(10_000)
  store.emitJoin(9)
  // Nobody else has come to that room.
  tellSessionEnded()
  arrive('connect')
  // Still the two from before: 8 waited the full ten seconds, and 9 was still waiting when the
  // session ended.
  expect(emit).toHaveBeenCalledTimes(2)
})

it('keeps the list when it can’t be read, and takes a reply without anything as an empty one', async () => {
  get.mockResolvedValueOnce({ sessions: [session(1)], total_count: 30 })
  await store.fetchActiveSessions()
  // A detail of 150 characters is too long to show, so the store's own words are expected instead.
  get.mockRejectedValueOnce(Object.assign(new Error('no'), { detail: 'x'.repeat(150) }))
  expect(await store.fetchActiveSessions()).toBeNull()
  expect([ids(), store.totalCount.value, store.error.value]).toEqual([
    [1],
    30,
    'Could not load live sessions',
  ])
  get.mockResolvedValueOnce({})
  await store.fetchActiveSessions()
  expect([ids(), store.totalCount.value]).toEqual([[], 0])
})

it.each([
  ['is refused', { status: 500, detail: 'Not now' }, session(1), 'Not now'],
  ['got no answer, and goes on', { isTimeout: true }, session(1), 'Could not end session'],
  ['got no answer, and is over', { isTimeout: true }, session(1, { status: 'ended' }), null],
  ['was over before', { status: 404 }, null, null],
])('an end that %s says "%4$s"', async (_how, failure, now, error) => {
  store.activeSession.value = session(1)
  patch.mockRejectedValue(Object.assign(new Error('no'), failure))
  // After an unclear failure or a 404 the store reads the session again. One that is still on
  // brings back the first failure; an ended one, or a second 404, counts as success.
  if (now) get.mockResolvedValue(now)
  else get.mockRejectedValue(Object.assign(new Error('gone'), { status: 404 }))
  expect(!!(await store.endSession(1))).toBe(!error)
  // `activeSession` goes exactly when the end is sure; after an error it stays, as the stream may
  // still be on.
  expect([store.error.value, !!store.activeSession.value, store.loading.value]).toEqual([
    error,
    !!error,
    false,
  ])
})

it('celebrates a goal for five seconds after the last one', () => {
  store.onGoalAchieved()
  vi.advanceTimersByTime(3000)
  // The second goal restarts the timer: the end moves from 5000 to 3000 + 5000 = 8000 ms, so 7999
  // still celebrates.
  store.onGoalAchieved()
  vi.advanceTimersByTime(4999)
  expect(store.goalAchieved.value).toBe(true)
  vi.advanceTimersByTime(1)
  expect(store.goalAchieved.value).toBe(false)
})

it('follows who comes and goes, also while the list is on its way', async () => {
  vi.stubGlobal('ProfileCache', { getProfile: async () => ({ profile_secure_id: 'me' }) })
  // The list needs to know who is signed in before it can leave out that person's own stream.
  await useProfile().loadProfile()
  const scope = effectScope()
  const list = scope.run(useLiveList)!
  attachPending(connection)

  // Keeps the reply back until the events below have arrived.
  let answer = (_reply: object) => {}
  get.mockReturnValueOnce(new Promise(resolve => (answer = resolve)))
  const loading = list.load()
  arrive('live:session_started', session(3))
  arrive('live:session_ended', { session_id: 2 })
  // It was written before both.
  answer({ sessions: [session(1), session(2)], total_count: 2 })
  await loading
  // The late reply lists 1 and 2 and counts 2. Session 3 is put in front and 2 taken out, so the
  // count is 2 + 1 - 1 = 2.
  expect([ids(), store.totalCount.value]).toEqual([[3, 1], 2])

  arrive('live:session_started', session(3))
  arrive('live:session_started', session(4, { host_profile_secure_id: 'me' }))
  arrive('live:session_ended', { session_id: 99 })
  arrive('live:viewer_count', { session_id: 1 })
  // A repeated start, one's own stream and the end of an unlisted one change nothing. A viewer
  // count without a number becomes 0.
  expect([ids(), store.totalCount.value, store.sessions.value[1]?.viewer_count]).toEqual([[3, 1], 2, 0])
  // With the count already at 0, one more end must not make it -1.
  store.totalCount.value = 0
  arrive('live:session_ended', { session_id: 3 })
  expect([ids(), store.totalCount.value]).toEqual([[1], 0])

  // Stopping the scope takes the listeners off, so the end of session 1 no longer reaches the
  // list.
  scope.stop()
  arrive('live:session_ended', { session_id: 1 })
  expect(ids()).toEqual([1])
})
