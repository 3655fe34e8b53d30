import { afterEach, expect, test, vi } from 'vitest'
import { beginHunt, makeHunt, resetHunt } from './hunt.ts'
import { shoot } from './shots.ts'
import { versus } from './versus.ts'

// biome-ignore lint/suspicious/noExplicitAny: events as the other page may send them
type Heard = Record<string, (event: any) => void>

const nothing = () => {}

/** Ana's side of a match: `hear.Score(…)` is what comes from the other page. */
function openDuel() {
  // These elements must exist before versus is called, as it looks them up while it is being set
  // up.
  document.body.innerHTML =
    '<button id="startBtn"></button><p id="lobbySub"></p><template id="duelSub"></template><i class="choices"></i>'
  const hear: Heard = {}
  const sendInput = vi.fn()
  const finish = vi.fn()
  // Any name that starts with "on" registers a handler, and every other name is the same sendInput
  // mock. Cutting six letters turns onPeerScore into Score.
  const link = new Proxy({} as Record<string, unknown>, {
    get: (_, name: string) =>
      name.startsWith('on')
        ? (handler: Heard[string]) => {
            // A second handler for the same event is added after the first instead of replacing
            // it.
            const first = hear[name.slice(6)]
            hear[name.slice(6)] = event => {
              first?.(event)
              handler(event)
            }
          }
        : sendInput,
  })
  window.MultiplayerOverlay = {
    isActive: () => true,
    onOver: nothing,
    keep: nothing,
    kept: nothing,
    getLink: () => link,
    dress: nothing,
    update: nothing,
    finish,
  } as never
  // The callbacks name duel before it exists, which works because they run only once the hunt is
  // played.
  const hunt = makeHunt({
    shot: (x, y, hit) => duel.broadcastShot(x, y, hit),
    over: () => duel.finish(hunt.players[0]!.score),
  })
  const duel = versus({ hunt, inLobby: () => false, start: nothing, adopted: nothing, scored: nothing })
  const begin = () => {
    const player = (kind: 'host' | 'remote') => ({ name: '', color: '', kind, score: 0, state: {} })
    // The order matters: showTheirs needs the remote player that resetHunt brings in, and
    // duel.begin sets the time left last.
    resetHunt(hunt, [player('host'), player('remote')], 90)
    duel.showTheirs()
    beginHunt(hunt)
    duel.begin()
  }
  return { hear, hunt, begin, sendInput, finish, theirs: () => hunt.players[1]!.score }
}
afterEach(() => {
  vi.useRealTimers()
  window.MultiplayerOverlay = undefined
})

test('shots cross over as shares of the screen, whatever the other page sends', () => {
  const { hear, hunt, begin, sendInput } = openDuel()
  begin()
  // Half and a quarter of a sky of 390 by 844.
  shoot(hunt, 195, 211, 1000)
  expect(sendInput).toHaveBeenCalledExactlyOnceWith('ss_shot', { x: 0.5, y: 0.25, hit: false })
  for (const payload of [{ x: 'left', y: 2, hit: 1 }, { x: 1 / 0, y: -1 }, null, 'shot'])
    hear.Input!({ action: 'ss_shot', payload })
  // Another action leaves no mark, so only four are expected below.
  hear.Input!({ action: 'ready_up', payload: { x: 1, y: 1 } })
  expect(hunt.ghostShots.map(({ nx, ny, life }) => [nx, ny, life])).toEqual([
    [0, 1, 0.7],
    [0, 0, 0.45],
    [0, 0, 0.45],
    [0, 0, 0.45],
  ])
  for (let n = 0; n < 30; n++) hear.Input!({ action: 'ss_shot', payload: { x: n / 30 } })
  // Of 4 + 30 marks the newest 24 stay. The first ten go, up to 5/30, so the oldest left is 6/30,
  // or 0.2.
  expect(hunt.ghostShots).toHaveLength(24)
  expect(hunt.ghostShots[0]!.nx).toBe(0.2)
})

test('the opponent’s points count from before the own start; a lower final score takes none away', () => {
  const { hear, begin, theirs } = openDuel()
  hear.Score!({ score: 700 })
  begin()
  expect(theirs()).toBe(700)
  // A running score replaces the last one, even with 0 for nonsense, while the final one counts
  // only if it is higher.
  hear.Score!({ score: 'many' })
  expect(theirs()).toBe(0)
  hear.Score!({ score: 900 })
  hear.Finish!({ final_score: 400 })
  expect(theirs()).toBe(900)
})

test('a page that is hidden, and draws nothing, comes to its end with the match', () => {
  // Set before the match begins, so that its timer and Date.now both follow the fake clock.
  vi.useFakeTimers()
  const { begin, finish } = openDuel()
  begin()
  // No frame is ever drawn here: the timer of duel.begin alone ends the hunt, after 90 seconds.
  vi.advanceTimersByTime(89_000)
  expect(finish).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1000)
  expect(finish).toHaveBeenCalledExactlyOnceWith(0)
})
