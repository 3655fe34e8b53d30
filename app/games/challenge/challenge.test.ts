/*
 * Runs the mounted challenge flow against a faked backend, router and clock, and checks what it
 * posts, shows and emits. The first tests are about invites and the list of matches, the later
 * ones about the queue, where the order of enqueue and cancel matters. Answers are held back by
 * hand where a test needs to act before they arrive.
 */
import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, test, vi } from 'vitest'
import { shallowRef } from 'vue'
import type { GamesCatalogModule } from '#core/globals/games.ts'
import { tellSessionEnded } from '#core/page/session-end.ts'
import { useQuickMatch } from '../useQuickMatch.ts'
import GamesChallengeFlow from './GamesChallengeFlow.vue'

/**
 * Vitest moves vi.mock above the imports, and vi.hoisted takes push along for its factory.
 */
const push = vi.hoisted(() => vi.fn())
const currentRoute = shallowRef({ name: 'games' })
vi.mock('vue-router', async original => ({
  ...(await original<object>()),
  useRouter: () => ({ push, currentRoute }),
}))

const ROOT = '/api/games/findme'
const get = vi.fn<(path: string) => Promise<unknown>>()
const post = vi.fn<(path: string, body: object) => Promise<unknown>>()
/**
 * Posts only, with the common root cut off, so that expectations read like 'invite' or
 * 'quick-match/cancel'.
 */
const asked = () => post.mock.calls.map(([path, body]) => [path.replace(`${ROOT}/`, ''), body])
const said = vi.fn()

const lines = { id: 'lines', name: 'Duvove Dodivo', emoji: '🧱' } as const
const ben = { profile_secure_id: 'b'.repeat(32), nickname: 'Ben' }

enableAutoUnmount(afterEach)
beforeEach(() => {
  vi.useFakeTimers()
  localStorage.setItem('jwt', `x.${btoa(JSON.stringify({ uid: 1 }))}.x`)
  push.mockReset()
  currentRoute.value = { name: 'games' }
  get.mockReset().mockImplementation(async path => (path.endsWith('mutual-matches') ? [ben] : {}))
  post.mockReset().mockResolvedValue({ status: 'searching' })
  vi.stubGlobal('ApiUtils', { get, post })
  vi.stubGlobal('ToastUtils', { show: said.mockReset() })
  vi.stubGlobal('GamesCatalog', { duel: () => [lines], get: () => lines } as unknown as GamesCatalogModule)
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  // Vitest runs the returned function after each test, so neither the session nor the fake clock
  // reaches the next one.
  return () => {
    tellSessionEnded()
    vi.useRealTimers()
  }
})

const text = () => document.body.textContent!
async function press(words: string) {
  const button = [...document.querySelectorAll('button')].find(
    each => each.textContent!.includes(words) || each.getAttribute('aria-label') === words,
  )
  // A button that isn't there makes this throw, which ends the test at the right place.
  button!.click()
  await flushPromises()
}
async function open(props: object = {}) {
  const flow = mount(GamesChallengeFlow, { props: { modelValue: true, ...props } })
  await flushPromises()
  return flow
}

test('an invite counts as sent once the backend has it, and goes out once', async () => {
  const flow = await open({ seedGame: lines })
  let answer = (_: object) => {}
  // Stays pending until answer() is called, so the second press falls into the time of the first
  // request.
  post.mockReturnValueOnce(new Promise(done => (answer = done)))
  await press('Ben')
  await press('Ben')
  expect(text()).toContain('Challenge who?')
  answer({})
  await flushPromises()
  expect(text()).toContain('Waiting for Ben…')
  expect(asked()).toEqual([
    ['invite', { invited_profile_secure_id: ben.profile_secure_id, game_name: 'lines' }],
  ])
  expect(flow.emitted('sent')).toEqual([[{ match: ben, game: lines }]])
  // Ben has taken it up. After the game, nobody waits for him.
  currentRoute.value = { name: 'game-player' }
  // Lets the flow notice the new route. The ref is shallow, so the route had to be replaced as a
  // whole.
  await flushPromises()
  expect(flow.emitted('update:modelValue')).toEqual([[false]])
})

test.each([
  ['refused', { status: 400, detail: 'Ben plays already.' }, [], 'Ben plays already.'],
  ['without an answer, and not among those sent', { isTimeout: true }, [], 'No answer yet'],
  ['without an answer, but among those sent', { isTimeout: true }, ['pending'], undefined],
])('an invite that is %s', async (_, failure, statuses, problem) => {
  // With no statuses the list of sent invites is empty. With 'pending' it holds one to Ben for
  // this very game, which proves that the invite arrived.
  const sent = statuses.map(status => ({
    status,
    game_id: 'lines',
    to_profile_secure_id: ben.profile_secure_id,
  }))
  get.mockImplementation(async path => (path.endsWith('/sent') ? { invites: sent } : [ben]))
  post.mockRejectedValueOnce(Object.assign(new Error('Request failed'), failure))
  // Somebody was chosen before: the game is all that is missing.
  const flow = await open({ seedMatch: ben })
  // Only setTimeout is faked from here on, so the waits between the readings pass at once.
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await press('Duvove Dodivo')
  // The list is read twice: what is late may not stand there yet.
  await vi.runAllTimersAsync()
  await flushPromises()
  vi.useRealTimers()
  expect(text()).toContain(problem ? 'Pick a game' : 'Waiting for Ben…')
  expect(flow.emitted('sent')?.length).toBe(problem ? undefined : 1)
  // Without a problem both sides are undefined: no message may have been shown at all.
  expect(said.mock.lastCall?.[0]).toEqual(problem && expect.stringContaining(problem))
})

test('matches that could not be read are no empty list', async () => {
  get.mockRejectedValue(new Error('500'))
  await open({ seedGame: lines })
  expect(text()).toContain("Couldn't load matches")
  // The next reading succeeds with nobody in it, which has to look different from the failure.
  get.mockResolvedValue([])
  await press('Retry')
  expect(text()).toContain('No matches yet')
})

const searched = [
  ['quick-match/enqueue', { game_ids: ['lines'] }],
  ['quick-match/cancel', { game_ids: ['lines'] }],
]
it('leaves the queue after it has entered it, however quickly somebody changes their mind', async () => {
  await open({ seedGame: lines })
  let answer = (_: object) => {}
  post.mockReturnValueOnce(new Promise(done => (answer = done)))
  await press('Join Queue')
  await press('Back')
  // The enqueue is still unanswered, so the cancel has to wait: arriving first, it would leave the
  // person in the queue.
  expect(asked()).toEqual(searched.slice(0, 1))
  answer({ status: 'searching' })
  await flushPromises()
  expect(asked()).toEqual(searched)
})

it('leaves the app’s own search its place in the same queue', async () => {
  await useQuickMatch().startSearch('lines')
  // Forgets the posts of the app's own search but keeps the answers set up for the flow.
  post.mockClear()
  const flow = await open({ seedGame: lines })
  await press('Join Queue')
  await flow.setProps({ modelValue: false })
  await flushPromises()
  // Closing sends no cancel, as the app's own search still waits for the same game.
  expect(asked()).toEqual(searched.slice(0, 1))
})

it('opens what it finds, and says so when it loses its place', async () => {
  const flow = await open({ seedGame: lines })
  await press('Join Queue')
  // The place is asked about again within these ten seconds, and now the answer is that it has
  // expired.
  post.mockResolvedValue({ status: 'expired' })
  await vi.advanceTimersByTimeAsync(10_000)
  expect(text()).toContain('Lost your place')
  post.mockResolvedValue({ status: 'searching' })
  await press('Join Queue')
  const tell = (game: string) =>
    window.dispatchEvent(new CustomEvent('lu:game-match-ready', { detail: { match_id: '5', game } }))
  // Another game than the one searched for must not open anything.
  tell('snake')
  // Longer than the 700 ms for which a found match is shown, so a wrong opening would have
  // happened by now.
  await vi.advanceTimersByTimeAsync(1000)
  expect(push).not.toHaveBeenCalled()
  tell('lines')
  // The first announcement ends the search and its listener, so the second opens nothing more.
  tell('lines')
  await vi.advanceTimersByTimeAsync(1000)
  expect(push.mock.calls).toEqual([
    [{ name: 'game-player', params: { gameId: 'lines' }, query: { match: '5' } }],
  ])
  expect(flow.emitted('update:modelValue')).toEqual([[false]])
})
