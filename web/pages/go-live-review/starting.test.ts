/*
 * Tests how a draft becomes a live session: what is sent, what is said after a failure, and when
 * the draft is dropped. Requests, toasts and navigation are mocked globals, while the draft and
 * the kept request go through `sessionStorage`, which is emptied before each test. A test queues
 * the replies, runs `start` and compares the calls that followed.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type EffectScope, effectScope } from 'vue'
import { liveTabKeys } from '#core/storage/live.ts'
import { tabKeys } from '#core/storage/session.ts'
import { hasDraft, readDraft, writeDraft } from '#web/live/start/draft.ts'
import { buildPayload, useStarting } from './useStarting.ts'

const [get, post, show, open, navigateTo] = [vi.fn(), vi.fn(), vi.fn(), vi.fn(), vi.fn()]
/**
 * Answers the draft that `beforeEach` writes. With another audience, as in a later test, it no
 * longer counts as the session asked for.
 */
const hosted = { live_session_id: 7, title: 'Tea', format: 'solo', audience_type: 'public' }
const refusal = (status: number, rawDetail?: unknown) => Object.assign(new Error('no'), { status, rawDetail })
const late = Object.assign(new Error('late'), { isTimeout: true })
const TAKEN = 'You already have an active live session.'
const said = () => show.mock.calls.map(([words]) => words)

let scope: EffectScope
/**
 * Each call stands for a fresh visit: it reads the draft again and has an `isStarting` of its own,
 * but shares the storage with earlier visits.
 */
const begin = () => scope.run(() => useStarting(readDraft()))!
beforeEach(() => {
  // A reset also drops replies that were queued but not used, which would otherwise answer the
  // next test.
  for (const mock of [get, post, show, open, navigateTo]) mock.mockReset()
  vi.stubGlobal('ApiUtils', { get, post })
  vi.stubGlobal('ToastUtils', { show })
  vi.stubGlobal('NavigationUtils', { navigateTo })
  sessionStorage.clear()
  writeDraft({ ...readDraft(), title: 'Tea', goal: ' 5 matches ' })
  scope = effectScope()
})
afterEach(() => scope.stop())

it('opens one new session with its goal, however often the button is pressed', async () => {
  // The first reply is for the session, the second for its goal. A goal that times out must not
  // keep the person from the session.
  post.mockResolvedValueOnce(hosted).mockRejectedValueOnce(late)
  const { start, isStarting } = begin()
  // The first call sets `isStarting` before it waits for anything, so the second returns at once.
  await Promise.all([start(), start()])
  expect(post.mock.calls.map(([path]) => path)).toEqual(['/api/live/sessions', '/api/live/sessions/7/goal'])
  expect(post.mock.calls[1]![1]).toEqual({ goal_title: '5 matches', goal_coin_target: 0 })
  expect(navigateTo).toHaveBeenCalledExactlyOnceWith('live/session', { id: 7 })
  // After a success `isStarting` stays true, so the button can't be pressed again before the next
  // page is there.
  expect([hasDraft(), isStarting.value]).toEqual([false, true])
  expect(JSON.parse(sessionStorage.getItem(liveTabKeys.lastSession)!)).toEqual(hosted)
  expect(sessionStorage.getItem(tabKeys.notice)).toContain('Your goal may be missing')
})

// Only short details are shown as they came: 101 characters already give way to the general words.
// A 403 without the error of a gate is a plain failure, too.
it.each([
  [refusal(429, 'Slow down'), 'Too many sessions started. Wait a moment and try again.'],
  [refusal(409, TAKEN), 'You already have a live session. Go to Live to manage it.'],
  [refusal(400, 'The title is too long.'), 'The title is too long.'],
  [refusal(400, 'x'.repeat(101)), 'Could not start session'],
  [refusal(403, { error: 'other' }), 'Could not start session'],
  [late, 'Took too long. Check your connection and try again.'],
])('after %o, says "%s" and keeps the draft', async (error, text) => {
  post.mockRejectedValue(error)
  // The conflict and the timeout both ask for a running session. None is found here, so they end
  // as errors.
  get.mockResolvedValue(null)
  const { start, isStarting } = begin()
  await start()
  expect([said(), hasDraft(), isStarting.value]).toEqual([[text], true, false])
})

it('finds the session whose answer was lost, also after the page was left', async () => {
  post.mockRejectedValueOnce(late)
  get.mockRejectedValueOnce(late)
  await begin().start()
  expect(navigateTo).not.toHaveBeenCalled()
  // The first visit left its request in the storage. The conflict makes the second visit look for
  // a running session, which fits that request and is entered; the empty reply is for the goal.
  post.mockRejectedValueOnce(refusal(409, TAKEN)).mockResolvedValueOnce({})
  get.mockResolvedValueOnce(hosted)
  await begin().start()
  expect(navigateTo).toHaveBeenCalledExactlyOnceWith('live/session', { id: 7 })
})

it('never opens a session of before in place of the one that was asked for', async () => {
  post.mockRejectedValue(late)
  // The session that is on differs in its audience only, and that is enough to refuse it and
  // report the timeout.
  get.mockResolvedValue({ ...hosted, audience_type: 'private' })
  await begin().start()
  expect([navigateTo.mock.calls.length, hasDraft()]).toEqual([0, true])
})

it('shows what is missing once it is known', async () => {
  const order: string[] = []
  // The gates have to be read again before the modal opens, hence the order. The refusal names no
  // gate, so `go_live` stands in.
  vi.stubGlobal('FeatureGates', { refresh: async () => order.push('known') })
  vi.stubGlobal('GateModal', { open: ({ feature }: { feature: string }) => order.push(feature) })
  post.mockRejectedValue(refusal(403, { error: 'feature_gate_blocked' }))
  await begin().start()
  expect([order, said()]).toEqual([['known', 'go_live'], []])
})

it('tells a blank title from none, and asks for what the format has only', () => {
  const draft = readDraft()
  const title = (typed: string) => buildPayload({ ...draft, title: typed }).title
  expect([title(' Tea '), title('  '), title('')]).toEqual(['Tea', '', null])
  // An empty mood becomes `cozy` and 0 guests become 3 before the format decides what is sent:
  // audio keeps the mood and drops the guests, multi does the reverse.
  const room = buildPayload({ ...draft, format: 'audio', mood: '' })
  expect([room.mood, room.vibe_id, room.max_guests]).toEqual(['cozy', 'acoustic_coffee', null])
  expect(buildPayload({ ...draft, format: 'multi', maxGuests: 0 })).toMatchObject({
    max_guests: 3,
    mood: null,
  })
})
