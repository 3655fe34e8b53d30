/*
 * Plays one side of a match against a fake link and a fake clock. openMatch() wires up a real
 * versus() with a stub for ending the run; the tests then raise events as if the other page had
 * sent them, move the clock, and look at the opponent's board, the calls to the link, the toasts
 * and whether the run was ended.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { emptyCells } from './board.ts'
import { type Player, ranked, spawnPlayer } from './players.ts'
import { versus } from './versus.ts'

// biome-ignore lint/suspicious/noExplicitAny: events as the other page may send them
type Heard = Record<string, (event: any) => void>

/** Ana's side of a match: `hear.Score(…)` is what comes from the other page. */
function openMatch() {
  // Each match here has the same id, so nothing stored by an earlier one may be left.
  localStorage.clear()
  const hear: Heard = {}
  const sent: string[] = []
  const toasts: string[] = []
  // Stands in for any link: a name with `on` in front registers a listener, so onPeerLeft is
  // raised as hear.Left, and other calls are only noted by name in `sent`.
  const link = new Proxy({} as Record<string, unknown>, {
    get: (_, name: string) => {
      if (name === 'matchId') return 'm1'
      if (!name.startsWith('on')) return () => sent.push(name)
      return (handler: Heard[string]) => {
        const event = name.replace(/on(Peer)?/, '')
        // Several listeners may wait for one event; a later one must not push out an earlier one.
        const before = hear[event]
        hear[event] = given => {
          before?.(given)
          handler(given)
        }
      }
    },
  })
  window.MultiplayerLink = { fromUrl: () => link } as never
  window.ToastUtils = { show: (text: string) => toasts.push(text) } as never
  const you = spawnPlayer({ name: 'YOU' } as never)
  const state = { running: true }
  const end = vi.fn(() => {
    // Must come before finish(): whatever that sets off asks running() first, and would otherwise
    // end the run a second time.
    state.running = false
    duel.finish()
  })
  const duel = versus({ you: () => you, running: () => state.running, end, changed() {} })!
  const peer: Player = duel.start({ addRemote: () => ({ name: 'OPPONENT' }) } as never)
  // Lets the takeUp() run that start() puts off with a timer.
  vi.advanceTimersByTime(0)
  return { hear, sent, toasts, you, end, duel, peer }
}
const meta = (more: object = {}) => ({ cells: emptyCells(), gameOver: false, won: false, ...more })

beforeEach(() => {
  vi.useFakeTimers()
  // No other tab plays.
  vi.stubGlobal('navigator', Object.create(navigator, { locks: { value: undefined } }))
})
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
  // First five wrong shapes, among them a string of the right length in place of a row, then eight
  // wrong values in a board that is otherwise good.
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
  hear.Score!({ score: 'lots', meta: meta() && { cells: 3 } })
  expect([peer.score, peer.state.cells[0]![0]]).toEqual([0, two])
})

test.each<[string, (hear: Heard) => void]>([
  ['has finished', hear => hear.Finish!({ final_score: 8 })],
  ['is full', hear => hear.Score!({ score: 8, meta: meta({ gameOver: true }) })],
  ['is won, too', hear => hear.Score!({ score: 8, meta: meta({ won: true }) })],
])('a won board waits until the other one %s, in either order', (_, happens) => {
  const first = openMatch()
  // Without an opponent who has joined, a won board would end at once instead of waiting.
  first.hear.Joined!({})
  first.you.state.won = true
  first.duel.moved()
  vi.advanceTimersByTime(60_000)
  expect(first.end).not.toHaveBeenCalled()
  happens(first.hear)
  expect(first.end).toHaveBeenCalledTimes(1)

  const second = openMatch()
  second.hear.Joined!({})
  // Now the other board is done first, which alone must not end a run that still goes on here.
  happens(second.hear)
  expect(second.end).not.toHaveBeenCalled()
  second.you.state.won = true
  second.duel.moved()
  expect(second.end).toHaveBeenCalledTimes(1)
})

test('who stays away has lost, and the run ends; who comes back in time goes on', async () => {
  const { hear, you, peer, end, duel } = openMatch()
  hear.Joined!({})
  hear.Score!({ score: 900, meta: meta() })
  hear.Left!({})
  vi.advanceTimersByTime(24_000)
  // A score is a sign of life: the minute after it must not count as absence.
  hear.Score!({ score: 904, meta: meta() })
  vi.advanceTimersByTime(60_000)
  expect(end).not.toHaveBeenCalled()
  hear.Left!({})
  hear.Ended!({})
  // The end does not follow at once. Under a fake clock, waitFor moves the time on by itself
  // between its checks.
  await vi.waitFor(() => expect(end).toHaveBeenCalledTimes(1))
  expect(duel.match.outcome!.verdict).toBe('YOU WIN!')
  // The 904 points sent before leaving don't help: who left ranks behind.
  expect(ranked([peer, you])[0]).toBe(you)
})

test('the other one sees the board as it ended', () => {
  const { sent, end } = openMatch()
  // Forgets what was sent at the start, so that exactly the last board and then the finish remain.
  sent.length = 0
  end()
  expect(sent).toEqual(['sendScore', 'sendFinish'])
})

test.each([
  ['match_expired', 'This match has already ended.'],
  ['already_in_match', 'You already have another match open.'],
  ['not_a_player', 'Could not join the match.'],
])('who is refused learns why: %s', async (reason, text) => {
  const { hear, toasts } = openMatch()
  hear.Blocked!({ reason })
  await vi.advanceTimersByTimeAsync(0)
  // A second refusal must not show a second toast. The clock stays short of the 2500 ms after
  // which the page is left.
  hear.Blocked!({ reason })
  expect(toasts).toEqual([`${text} Returning to games…`])
})
