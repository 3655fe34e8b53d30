/*
 * Plays a start from the button to the host's room, with the requests, toasts, router and socket
 * connection replaced by fakes. A test opens a screen in a scope of its own, and stopping that
 * scope stands for leaving the screen. The draft, the active session and the queue of starts are
 * shared between screens, so one screen's start can hold up the next. The cases cover a plain
 * success, refusals, answers that come late or not at all, and people who left before the answer.
 */
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type EffectScope, effectScope } from 'vue'
import { tellSessionEnded } from '#core/page/session-end.ts'
import { scriptedConnection } from '../../realtime/scripted-connection.ts'
import { useLiveSessions } from '../useLiveSessions.ts'
import { useGoLive } from './useGoLive.ts'
import { useStarting } from './useStarting.ts'

const router = { replace: vi.fn(async () => {}) }
// The rest of vue-router stays real; the fake router is looked up when a screen calls useRouter.
vi.mock('vue-router', async original => ({ ...(await original<object>()), useRouter: () => router }))

const [get, post, patch, show] = [vi.fn(), vi.fn(), vi.fn(), vi.fn()]
const { connection } = scriptedConnection()
const { activeSession } = useLiveSessions()
const { draft, setFormat, setAudience } = useGoLive()
/**
 * Matches the draft that is set up before a test, so it counts as the session that was wished for.
 * A case that needs a foreign one changes its audience.
 */
const hosted = { live_session_id: 7, title: 'Tea', format: 'solo', audience_type: 'private' }
/**
 * Has the fields that the recovery reads from a failed request: the status and the detail the
 * server gave.
 */
const refusal = (status: number, rawDetail?: unknown) => Object.assign(new Error('no'), { status, rawDetail })
const late = Object.assign(new Error('late'), { isTimeout: true })
const TAKEN = 'You already have an active live session.'
const TOO_LONG = 'Took too long. Check your connection and try again.'
const entered = () => router.replace.mock.calls as unknown as [{ query: { hostSession: number } }][]

let scope: EffectScope
const open = () => {
  scope = effectScope()
  return scope.run(useStarting)!
}
beforeEach(() => {
  for (const mock of [get, post, patch, show, router.replace]) mock.mockReset()
  vi.stubGlobal('GlobalSocketManager', { socket: connection })
  vi.stubGlobal('ApiUtils', { get, post, patch })
  vi.stubGlobal('ToastUtils', { show })
  connection.connected = true
  connection.emit = vi.fn()
  // Has to come before the draft is filled, since the end of a session wipes it.
  tellSessionEnded()
  setFormat('solo')
  setAudience('private')
  draft.value.title = 'Tea'
})
afterEach(() => scope.stop())

it('hands one new session over to the host’s room, however often the button is pressed', async () => {
  post.mockResolvedValue(hosted)
  const { start, isCreating } = open()
  // The first call marks the screen as creating before it waits for anything, so the second
  // returns without a request.
  await Promise.all([start(), start()])
  expect([post.mock.calls.length, isCreating.value]).toEqual([1, false])
  expect(activeSession.value).toEqual(hosted)
  expect(connection.emit).toHaveBeenCalledExactlyOnceWith('live:join', { session_id: 7 })
  expect(entered()).toEqual([[{ name: 'live', query: { hostSession: 7 } }]])
  // The draft is emptied after the move to the room, but the created session is kept for its
  // summary.
  expect([draft.value.title, useGoLive().lastCreatedSession.value]).toEqual(['', hosted])
})

// A row holds the error of the creation, the session found afterwards and the toast expected. With
// a session found, the host enters it in either case; words appear only if it differs from the
// wish, as the public one does. A reason of 101 characters gives way to the general text.
it.each([
  ['too many', refusal(429), null, 'Too many sessions started. Wait a moment and try again.'],
  [
    'one that nobody finds',
    refusal(409, TAKEN),
    null,
    'You already have a live session. Go to Live to manage it.',
  ],
  ['a short reason', refusal(400, 'The title is too long.'), null, 'The title is too long.'],
  ['a long reason', refusal(400, 'x'.repeat(101)), null, 'Could not start session'],
  ['a late answer', late, null, TOO_LONG],
  ['a late answer for a session that is on', late, hosted, undefined],
  ['one’s own session', refusal(400, TAKEN), hosted, undefined],
  [
    'a session for other people',
    refusal(409, TAKEN),
    { ...hosted, audience_type: 'public' },
    'You were live already: this is that session.',
  ],
])('takes %s', async (_, error, found, text) => {
  // Rejects any post, but the draft has no goal, so the creation is the one request it meets.
  post.mockRejectedValue(error)
  get.mockResolvedValue(found)
  const { start, isCreating } = open()
  await start()
  expect(show.mock.calls.map(([words]) => words)).toEqual(text ? [text] : [])
  // A failed start keeps the title, so the person can try again with the same draft.
  expect([entered().length, draft.value.title, isCreating.value]).toEqual(
    found ? [1, '', false] : [0, 'Tea', false],
  )
})

it('gives its goal to a session whose answer was lost', async () => {
  draft.value.goal = '5 matches'
  // The creation fails without a clear answer, and the second post is the goal. It can still be
  // read from the draft, which is reset after entering.
  post.mockRejectedValueOnce(new TypeError('Failed to fetch')).mockResolvedValueOnce({})
  get.mockResolvedValue(hosted)
  await open().start()
  expect(post.mock.calls[1]?.[0]).toBe('/api/live/sessions/7/goal')
  // The found session carries no goal, so the one just set is merged into it for the room.
  expect(activeSession.value).toMatchObject({ live_session_id: 7, goal_title: '5 matches' })
})

it('shows what is still missing, for going live unless the answer names something else', async () => {
  const { start, gate } = open()
  for (const [named, shown] of [
    [undefined, 'go_live'],
    ['message', 'message'],
  ]) {
    // The same screen starts twice here, which works because a refused start ends normally and
    // frees both the button and the queue.
    post.mockRejectedValueOnce(refusal(403, { error: 'feature_gate_blocked', gate: named }))
    await start()
    expect([gate.value, show.mock.calls.length]).toEqual([shown, 0])
  }
})

it('ends a session that nobody waited for, also when its answer got lost', async () => {
  let lose = (_: Error) => {}
  post.mockImplementationOnce(() => new Promise((_, reject) => (lose = reject)))
  get.mockResolvedValue(hosted)
  const started = open().start()
  // A start is queued behind the previous one, so its request goes out a moment later. Without
  // this wait, lose would still be the empty function and the promise would never settle.
  await flushPromises()
  scope.stop()
  // It is unclear whether the session exists, so the active one is fetched. It matches the wish
  // and nobody is there to host it, so it is ended and not entered.
  lose(new TypeError('Failed to fetch'))
  await started
  expect([patch.mock.calls.map(([path]) => path), entered()]).toEqual([['/api/live/sessions/7/end'], []])
})

it('ends a session that nobody waited for, before another one begins', async () => {
  const order: string[] = []
  let answer = (_: object) => {}
  post.mockImplementationOnce(() => new Promise(resolve => (answer = resolve)))
  patch.mockImplementation(async path => order.push(path))
  const left = open()
  void left.start()
  await flushPromises()
  scope.stop()
  const again = open().start()
  // There is still time to set the second answer: that start waits in the queue until the first
  // has its answer and has taken its session back.
  post.mockImplementationOnce(async () => {
    order.push('new')
    return { ...hosted, live_session_id: 8 }
  })
  answer(hosted)
  await again
  // The end of session 7 comes before the new request; the other way round, the host would ask for
  // a second session while the first was still on.
  expect(order).toEqual(['/api/live/sessions/7/end', 'new'])
  expect(entered().map(([{ query }]) => query.hostSession)).toEqual([8])
})
