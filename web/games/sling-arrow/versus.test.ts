/*
 * Runs a duel against a fake overlay: tests speak for the other page through captured handlers,
 * and read from spies what this page reports. Each test opens a duel of its own, moves time or
 * raises peer events, then checks scores, clock, drags or ghost arrows. Fake timers must be in
 * place before a duel opens, because beginning it starts a timeout and reads the clock.
 */
import { afterEach, beforeEach, expect, it, test, vi } from 'vitest'
import { makeField, startGame } from './field.ts'
import { lcfg } from './levels.ts'
import { makeOpponent, makePlayer, renewPlayers } from './players.ts'
import { getSling } from './sling.ts'
import { stepWorld } from './step.ts'
import { versus } from './versus.ts'

// biome-ignore lint/suspicious/noExplicitAny: events as the other page may send them
type Heard = Record<string, (event: any) => void>

const nothing = () => {}
const end = vi.fn()

/** Ana's side of a running duel: `hear.Score(…)` is what comes from the other page. */
function openDuel() {
  document.body.innerHTML =
    '<button id="btnStart"></button><p id="lobbySub"></p><template id="duelSub"></template>'
  const hear: Heard = {}
  // Stands in for the link to the other page. A name such as `onPeerScore` loses its first six
  // letters and registers under `Score`; a member with any other name is the `sendInput` spy.
  const link = new Proxy({} as Record<string, unknown>, {
    get: (_, name: string) =>
      name.startsWith('on')
        ? (handler: Heard[string]) => {
            const first = hear[name.slice(6)]
            // Several listeners may register for one event, so a later one wraps the earlier and
            // both run, in order of registration.
            hear[name.slice(6)] = event => {
              first?.(event)
              handler(event)
            }
          }
        : sendInput,
  })
  window.MultiplayerOverlay = {
    isActive: () => true,
    onOver: () => {},
    getLink: () => link,
    dress: nothing,
    isBothReady: () => true,
    update,
    finish,
  } as never
  const field = makeField({ aimed: nothing, locked: nothing, fired: nothing, hit: nothing, ended: nothing })
  Object.assign(field, { width: 390, height: 844 })
  // The page elements above have to exist by now, as the start button is looked up right here.
  const duel = versus({ field, inLobby: () => false, start: nothing, end })
  duel.begin()
  startGame(field, [makePlayer('human', 0, lcfg(1)), makeOpponent(lcfg(1))], 1)
  // Functions, not values: the players are looked up anew at each call, so they are still the
  // right ones after a level change.
  const [me, peer] = [() => field.players[0]!, () => field.players[1]!]
  const nextLevel = () => {
    // Has to come before the players are renewed, as it adds up the points that renewing sets to
    // 0.
    duel.nextLevel()
    startGame(field, renewPlayers(field.players, lcfg(2)), 2)
  }
  return { hear, field, duel, me, peer, nextLevel }
}
/**
 * Declared below `openDuel`, which is fine because that runs only inside tests, when the whole
 * module has been evaluated.
 */
const sendInput = vi.fn()
const update = vi.fn()
const finish = vi.fn()

beforeEach(() => {
  vi.useFakeTimers()
  // The spies are shared by all tests, so calls left from one would count in the next.
  for (const each of [sendInput, update, finish, end]) each.mockReset()
})
afterEach(() => {
  vi.useRealTimers()
  window.MultiplayerOverlay = undefined
})

it('counts from the first second on: who loads the page anew has no second try', () => {
  openDuel()
  expect(update.mock.calls.map(([score]) => score)).toEqual([0])
})

test('the points of all levels count, and a level’s goal only what was shot during it', () => {
  const { hear, duel, me, peer, nextLevel } = openDuel()
  me().score = 900
  hear.Score!({ score: 400 })
  expect(peer().score).toBe(400)
  nextLevel()
  expect([me().score, peer().score]).toEqual([0, 0])
  me().score = 50
  duel.update()
  // 650 in the whole duel less the 400 from before this level makes 250.
  hear.Score!({ score: 650 })
  expect(peer().score).toBe(250)
  // They have reloaded their page.
  hear.Score!({ score: 30 })
  // 30 is below the 400 remembered, so that base falls to 0 and all 30 points count.
  expect(peer().score).toBe(30)
  // A final score of 0 is passed over and leaves the last known points in place.
  hear.Finish!({ final_score: 0 })
  expect(peer().score).toBe(30)
  duel.finish()
  expect([update.mock.lastCall, finish.mock.lastCall]).toEqual([[950, undefined], [950]])
})

test('both have two minutes, and a hidden page has no more', () => {
  const { duel } = openDuel()
  vi.advanceTimersByTime(119_000)
  expect(duel.clock()!.left).toBeCloseTo(1)
  expect(end).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1000)
  expect(end).toHaveBeenCalledOnce()
  duel.finish()
  expect(duel.clock()).toBeUndefined()
})

test('the other page can’t break this one, and what it shoots changes nothing here', () => {
  const { hear, field, peer } = openDuel()
  const { peak } = getSling(peer())
  const say = (action: string, payload?: unknown) => hear.Input!({ action, payload })
  say('aim', { nx: 3, ny: 'x', p: -1 })
  expect(peer().drag.pullPos).toEqual({ x: peak.x + 200, y: peak.y })
  say('aim', { nx: 0, ny: 0 })
  expect(peer().drag.active).toBe(false)
  // Payloads without usable fields become angle 0 and speed 0. A `v` of 9 is cut to 1, the full
  // speed of 66, and -1 to 0.
  for (const payload of [undefined, null, 'x', { a: 1e308, v: 9 }, { a: -1.5, v: -1 }]) say('shot', payload)
  say('ready_up')
  expect(field.ghostArrows.map(({ vx, vy }) => Math.round(Math.hypot(vx, vy)))).toEqual([0, 0, 0, 66, 0])
  // With the five from before this makes 14 shots, of which no more than eight stay.
  for (let n = 0; n < 9; n++) say('shot', { a: -Math.PI / 2, v: 1 })
  expect(field.ghostArrows).toHaveLength(8)
  hear.Score!({ score: 'abc' })

  const target = field.targets[0]!
  Object.assign(target, { x: peak.x, y: 400, vx: 0, wobble: 0 })
  for (let n = 0; n < 60; n++) stepWorld(field)
  expect(field.ghostArrows).toHaveLength(0)
  expect(target.alive).toBe(true)
  expect(field.players.map(({ score }) => score)).toEqual([0, 0])
})

test('an aim is told eight times a second, its end at once', () => {
  const { duel } = openDuel()
  // Calls come 25 ms apart and an aim may go out each 125 ms: the first at 0 ms, the next at 125
  // ms, when `n` is 6.
  for (let n = 1; n <= 10; n++) {
    duel.sendAim(0.1 * n, -0.5)
    vi.advanceTimersByTime(25)
  }
  duel.sendAim(0, 0)
  expect(sendInput.mock.calls.map(([, { nx }]) => Number(nx.toFixed(1)))).toEqual([0.1, 0.6, 0])
})
