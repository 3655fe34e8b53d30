/*
 * Tests how useMatch holds a player on the page of a match, when it lets go, and where the end of
 * the match leads. The router is a real one with its history in memory; the server is a scripted
 * connection, on which `arrive` delivers events and `emit` records what is sent. A case calls
 * `play`, which opens match m1 from another page, then mixes events, navigation and time, and
 * reads the path. `match` is set by the setup of Player, so it belongs to the page mounted last.
 */
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { createMemoryHistory, createRouter, RouterView, useRouter } from 'vue-router'
import { scriptedConnection, scriptedManager } from '../../realtime/scripted-connection.ts'
import { attachPending } from '../../realtime/useSocket.ts'
import { claimed } from '../quick-match-state.ts'
import { useMatch } from './useMatch.ts'

const { connection, arrive } = scriptedConnection()
attachPending(connection)
const emit = vi.fn()
connection.emit = emit
const get = vi.fn()

let match: ReturnType<typeof useMatch>
const Player = defineComponent({
  setup() {
    const router = useRouter()
    const { match: id } = router.currentRoute.value.query
    match = useMatch(id as string, () => router.back())
    return () => h('i')
  },
})
const nothing = { render: () => null }
const paths = {
  games: '/games',
  messages: '/messages',
  'game-lobby': '/lobby',
  'game-result': '/result/:matchId',
}

/**
 * The page in `from` is visited first so that `router.back()` has somewhere to lead.
 */
async function play(from = '/lobby') {
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [
      { path: '/play', name: 'game-player', component: Player },
      ...Object.entries(paths).map(([name, path]) => ({ name, path, component: nothing })),
    ],
  })
  await router.push(from)
  const app = mount(RouterView, { global: { plugins: [router] } })
  await router.push('/play?match=m1')
  // A push that a guard refuses resolves all the same, so the path afterwards tells whether the
  // player got away.
  const go = async (to: string) => {
    await router.push(to)
    return router.currentRoute.value.fullPath
  }
  return { app, router, go, place: () => router.currentRoute.value.fullPath }
}

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.setItem('jwt', `x.${btoa(JSON.stringify({ uid: 1 }))}.x`)
  const manager = scriptedManager(connection)
  manager.socket = connection
  vi.stubGlobal('GlobalSocketManager', manager)
  // By default no result can be fetched; a case that needs one says so itself.
  vi.stubGlobal('ApiUtils', { get: get.mockReset().mockRejectedValue(new Error('404')) })
  emit.mockReset()
})
afterEach(() => void vi.useRealTimers())

const left = () => emit.mock.calls.filter(([event]) => event === 'match_leave').map(([, payload]) => payload)

test('a match is left only by who says so, and is then lost', async () => {
  const { go, router, place } = await play()
  expect([await go('/games'), match.asksToLeave.value]).toEqual(['/play?match=m1', true])
  // Another step back answers "no"; the next one asks anew.
  await go('/games')
  expect(match.asksToLeave.value).toBe(false)
  await go('/games')
  expect([place(), match.asksToLeave.value, left()]).toEqual(['/play?match=m1', true, []])
  // Waits for the next finished navigation. It has to be registered before leave(), or the
  // navigation could be missed.
  const gone = new Promise(done => router.afterEach(done))
  match.leave()
  // However quickly the server says so, nobody is called away to read it.
  arrive('match_ended', { match_id: 'm1' })
  await gone
  await vi.advanceTimersByTimeAsync(4000)
  // Though /games was asked for, leaving takes the way back. The 4000 ms exceed the three seconds
  // after which an ended match would show its result.
  expect(place()).toBe('/lobby')
  // Two messages, in this order: the intentional one, then a plain one.
  expect(left()).toEqual([{ match_id: 'm1', intentional: true }, { match_id: 'm1' }])
})

test('whoever is called to another match gets there by leaving this one', async () => {
  const { go, router, place } = await play()
  await go('/play?match=m2')
  // Unlike another step back, a repeated call to the same match doesn't answer "no": the question
  // stays open.
  await go('/play?match=m2')
  expect([place(), match.asksToLeave.value]).toEqual(['/play?match=m1', true])
  const gone = new Promise(done => router.afterEach(done))
  match.leave()
  await gone
  expect(place()).toBe('/play?match=m2')
})

test('whoever plays on frees the one whom the search found, not a challenger, who can wait', async () => {
  const post = vi.fn().mockResolvedValue({})
  vi.stubGlobal('ApiUtils', { post })
  // Marks m2 as found by the search. m3 is unmarked and counts as a challenge, so staying here
  // must not decline it.
  claimed.add('m2')
  const { go, router, place } = await play()
  for (const other of ['m2', 'm3']) {
    await go(`/play?match=${other}`)
    match.keepPlaying()
  }
  expect(post.mock.calls.map(([path, body]) => [path, body])).toEqual([
    ['/api/games/findme/quick-match/decline', { match_id: 'm2' }],
  ])
  // A challenge that was tapped comes after the match that is given up for it.
  await go('/games?invite=7')
  const gone = new Promise(done => router.afterEach(done))
  match.leave()
  await gone
  expect(place()).toBe('/games?invite=7')
})

// In each case the player walks off without being asked, as there is nothing left to lose. The
// refusal names no match and must work nevertheless.
test.each([
  ['the opponent has said no', () => arrive('match_declined', { match_id: 'm1' })],
  ['the match is over', () => arrive('match_ended', { match_id: 'm1' })],
  ['the match was refused', () => arrive('match_blocked', { reason: 'already_in_match' })],
  ['the session is over', () => localStorage.removeItem('jwt')],
])('nobody is held once %s', async (_, happen) => {
  const { go } = await play()
  happen()
  expect(await go('/messages')).toBe('/messages')
})

test('a short absence is not spoken of; who has finished may go without freeing the other', async () => {
  const { go } = await play()
  arrive('match_peer_disconnected', { match_id: 'm1' })
  await vi.advanceTimersByTimeAsync(3000)
  arrive('match_peer_joined', { match_id: 'm1' })
  // With the 3000 ms before, this makes 12 seconds since the connection broke. Had the return not
  // stopped the count, the opponent would be reported gone.
  await vi.advanceTimersByTimeAsync(9000)
  expect(match.opponentGone.value).toBe(false)
  arrive('match_peer_left', { match_id: 'm1' })
  await vi.advanceTimersByTimeAsync(4000)
  expect(match.opponentGone.value).toBe(true)
  arrive('match_peer_joined', { match_id: 'm1' })
  arrive('match_finish', { match_id: 'm1', final_score: 3 })
  arrive('match_peer_left', { match_id: 'm1' })
  // An opponent who leaves after match_finish doesn't release this page: the player is still held.
  expect(await go('/games')).toBe('/play?match=m1')
})

it('holds also while the opponent is away, who can come back and win; and cares for no other match', async () => {
  const { go } = await play()
  arrive('match_peer_disconnected', { match_id: 'm1' })
  // The end of another match must not open the way out of this one.
  arrive('match_ended', { match_id: 'other' })
  expect(await go('/games')).toBe('/play?match=m1')
})

test.each([
  ['still in the game', undefined, '/result/m1'],
  ['back among the games', '/games', '/result/m1'],
  ['writing to somebody', '/messages', '/messages'],
])('three seconds after the end, who is %s sees %s', async (_, meanwhile, then) => {
  const { go, place } = await play()
  arrive('match_ended', { match_id: 'm1' })
  // The end can be announced twice; the timing and the destination have to stay the same.
  arrive('match_ended', { match_id: 'm1' })
  if (meanwhile) await go(meanwhile)
  const before = place()
  // 2900 and then 200 ms enclose the three seconds: nothing moves before, and the result is there
  // just after. Whoever went to the messages isn't fetched from them.
  await vi.advanceTimersByTimeAsync(2900)
  expect(place()).toBe(before)
  await vi.advanceTimersByTimeAsync(200)
  expect(place()).toBe(then)
})

test('who comes back after the end is shown the result; without one, the way back', async () => {
  get.mockResolvedValue({ outcome: 'loss' })
  const first = await play()
  arrive('match_blocked', { match_id: 'm1', reason: 'match_expired' })
  await vi.advanceTimersByTimeAsync(4000)
  expect(first.place()).toBe('/result/m1')
  // Otherwise the first page would still be mounted while events arrive for the second.
  first.app.unmount()

  get.mockRejectedValue(new Error('404'))
  const second = await play()
  arrive('match_blocked', { match_id: 'm1', reason: 'match_expired' })
  // A second refusal must not lead a further step back, beyond the lobby.
  arrive('match_blocked', { match_id: 'm1', reason: 'match_expired' })
  await vi.advanceTimersByTimeAsync(4000)
  expect(second.place()).toBe('/lobby')
})
