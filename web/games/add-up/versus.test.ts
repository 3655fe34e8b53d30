import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { emptyCells } from './board.ts'
import { type Player, ranked, spawnPlayer } from './players.ts'
import { versus } from './versus.ts'

// biome-ignore lint/suspicious/noExplicitAny: events as the other page may send them
type Heard = Record<string, (event: any) => void>

/** Ana's side of a match: `hear.Score(…)` is what comes from the other page. */
function openMatch() {
  const hear: Heard = {}
  const sent: string[] = []
  const toasts: string[] = []
  const link = new Proxy({} as Record<string, unknown>, {
    get: (_, name: string) =>
      name.startsWith('on')
        ? (handler: Heard[string]) => (hear[name.replace(/on(Peer)?/, '')] = handler)
        : () => sent.push(name),
  })
  window.MultiplayerLink = { fromUrl: () => link } as never
  window.ToastUtils = { show: (text: string) => toasts.push(text) } as never
  const you = spawnPlayer({ name: 'YOU' } as never)
  const state = { running: true }
  const end = vi.fn(() => {
    state.running = false
    duel.finish()
  })
  const duel = versus({ you: () => you, running: () => state.running, end, changed() {} })!
  const roster = { addRemote: () => ({ name: 'OPPONENT' }) } as never
  const start = (): Player => {
    state.running = true
    return duel.start(roster)
  }
  return { hear, sent, toasts, you, end, duel, start, peer: start() }
}
const meta = (more: object = {}) => ({ cells: emptyCells(), gameOver: false, won: false, ...more })

beforeEach(() => vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  window.MultiplayerLink = window.ToastUtils = undefined
})

test('the other page can’t break this one: only a true board and true numbers are taken over', () => {
  const { hear, peer } = openMatch()
  const row = [{ value: 2 }, null, { value: 1024 }, null]
  const good = [row, row, row, row]
  hear.Score!({ score: '300', meta: meta({ cells: good }) })
  const [two, , large] = peer.state.cells[0]!
  expect([peer.score, two!.value, large!.value]).toEqual([300, 2, 1024])
  const bad = [
    ...['x', [row], [row, row, row], [[null], row, row, row], [row, row, row, 'abcd']],
    ...['a b', 3, 0, -2, 2.5, 1e300, {}, undefined].map(value => [
      row,
      row,
      row,
      [{ value }, null, null, null],
    ]),
  ]
  for (const cells of bad) hear.Score!({ score: 300, meta: meta({ cells, won: 'yes' }) })
  expect(peer.state).toMatchObject({ won: false, gameOver: false })
  // The same tiles as before, so that none of them pops in anew.
  expect(peer.state.cells[0]![0]).toBe(two)
  hear.Score!({ score: 'lots' })
  expect([peer.score, peer.state.cells[0]![0]]).toEqual([0, two])
})

test.each<[string, (hear: Heard) => void]>([
  ['has finished', hear => hear.Finish!({ final_score: 8 })],
  ['is full', hear => hear.Score!({ score: 8, meta: meta({ gameOver: true }) })],
  ['is won, too', hear => hear.Score!({ score: 8, meta: meta({ won: true }) })],
  [
    'stays away',
    hear => {
      hear.Left!({})
      vi.advanceTimersByTime(25_000)
    },
  ],
])('a won board waits until the other one %s, in either order', (_, happens) => {
  const first = openMatch()
  first.hear.Joined!({})
  first.you.state.won = true
  first.duel.moved()
  vi.advanceTimersByTime(60_000)
  expect(first.end).not.toHaveBeenCalled()
  happens(first.hear)
  expect(first.end).toHaveBeenCalledTimes(1)

  const second = openMatch()
  second.hear.Joined!({})
  happens(second.hear)
  expect(second.end).not.toHaveBeenCalled()
  second.you.state.won = true
  second.duel.moved()
  expect(second.end).toHaveBeenCalledTimes(1)
})

test('nobody waits for an opponent who never comes', () => {
  const { you, duel, end, toasts } = openMatch()
  you.state.won = true
  duel.moved()
  vi.advanceTimersByTime(25_000)
  expect([end.mock.calls.length, toasts]).toEqual([1, []])
})

test('who comes back in time is no walkover; the last sign of leaving counts', () => {
  const { hear, toasts } = openMatch()
  hear.Left!({})
  vi.advanceTimersByTime(24_000)
  hear.Score!({ score: 4, meta: meta() })
  vi.advanceTimersByTime(60_000)
  expect(toasts).toEqual(['Opponent left — waiting to see if they return…'])
  hear.Left!({})
  vi.advanceTimersByTime(10_000)
  hear.Disconnected!({})
  vi.advanceTimersByTime(24_999)
  expect(toasts).toHaveLength(3)
  vi.advanceTimersByTime(1)
  expect(toasts[3]).toBe(
    "Opponent lost connection — they didn't come back. Finish your run to claim the win!",
  )
  hear.Disconnected!({})
  expect(toasts).toHaveLength(4)
})

test('the finish is said until the other one has finished, and to whoever comes back', () => {
  const { hear, sent, duel } = openMatch()
  const finishes = () => sent.filter(name => name === 'sendFinish').length
  duel.finish()
  vi.advanceTimersByTime(4000)
  expect(finishes()).toBe(3)
  hear.Finish!({ final_score: 40 })
  vi.advanceTimersByTime(9000)
  expect(finishes()).toBe(3)
  hear.Joined!({})
  expect(finishes()).toBe(4)
})

test('a finished run stands, whatever that side plays after it', () => {
  const { hear, peer, toasts } = openMatch()
  hear.Score!({ score: 500, meta: meta() })
  hear.Finish!({ final_score: 0 })
  expect(peer.score).toBe(500)
  hear.Score!({ score: 4, meta: meta() })
  hear.Finish!({ final_score: 9000 })
  hear.Left!({})
  // The backend closes a match that one side has left; the other still plays.
  hear.Blocked!({ reason: 'match_expired' })
  expect([peer.score, toasts]).toEqual([500, []])
})

test('who leaves for good comes last, whatever they had reached', () => {
  const { hear, peer, you } = openMatch()
  hear.Joined!({})
  hear.Score!({ score: 900, meta: meta() })
  hear.Ended!({})
  expect(ranked([you, peer])[0]).toBe(peer)
  hear.Left!({})
  hear.Ended!({})
  expect(ranked([you, peer])[0]).toBe(you)
})

test('who is refused learns why', () => {
  const { hear, toasts } = openMatch()
  for (const reason of ['match_expired', 'already_in_match', 'not_a_player']) hear.Blocked!({ reason })
  expect(toasts).toEqual(
    [
      'This match has already ended.',
      'You already have another match open.',
      'Could not join the match.',
    ].map(text => `${text} Returning to games…`),
  )
})
