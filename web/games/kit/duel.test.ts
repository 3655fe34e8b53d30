/*
 * Checks when a duel starts its run and when it ends it. `duel` puts a fake overlay on `window`
 * that stores the session's handlers in `hear`, `bothReady` and `over`; the tests then call these
 * as the opponent or the match would, with fake timers for the wait.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { duelSession } from './duel.ts'

let hear: Record<string, (event?: object) => void>
let inLobby: boolean
let running: boolean
let peerJoined: boolean
let bothReady: (() => void)[]
let over: () => void
let button: HTMLButtonElement
const start = vi.fn()
const lost = vi.fn()

/** A duel in a page whose versus overlay a test plays. */
function duel(active = true) {
  // Any `onPeer…` method exists on this link and files its handler under the rest of the name:
  // `onPeerInput` becomes `hear.input`.
  const link = new Proxy({} as Record<string, unknown>, {
    get: (_, name: string) => (handler: () => void) => {
      hear[name.slice('onPeer'.length).toLowerCase()] = handler
    },
  })
  window.MultiplayerOverlay = {
    isActive: () => active,
    getLink: () => link,
    isBothReady: () => false,
    isPeerJoined: () => peerJoined,
    readyUp() {},
    onBothReady: (then: () => void) => bothReady.push(then),
    onOver(then: () => void) {
      over = then
    },
  } as never
  return duelSession({
    inLobby: () => inLobby,
    start,
    startButton: button,
    firstMoves: ['hop'],
    walkover: { running: () => running, lost },
  })
}

beforeEach(() => {
  vi.useFakeTimers()
  // Starting leaves the lobby, as a real run does; the session relies on that to turn away a
  // second start.
  start.mockReset().mockImplementation(() => {
    inLobby = false
  })
  lost.mockReset()
  hear = {}
  bothReady = []
  inLobby = true
  running = peerJoined = false
  button = document.createElement('button')
  button.textContent = 'START'
})
afterEach(() => {
  vi.useRealTimers()
  window.MultiplayerOverlay = undefined
})

test('alone a run starts at once', () => {
  duel(false).pressStart()
  expect(start).toHaveBeenCalledTimes(1)
  expect(button.disabled).toBe(false)
})

test('nobody joins: the button comes back, and a late pair still starts together, once', () => {
  duel().pressStart()
  expect([button.disabled, button.textContent]).toEqual([true, 'WAITING FOR OPPONENT…'])
  // The session's whole waiting time, with `peerJoined` still false.
  vi.advanceTimersByTime(20_000)
  expect([button.disabled, button.textContent]).toEqual([false, 'START'])
  button.click()
  // The handlers outlive the wait that ran out. Going through them twice shows that the first call
  // starts and the others stop at the lobby check.
  for (const begin of [...bothReady, ...bothReady]) begin()
  expect(start).toHaveBeenCalledTimes(1)
})

test('an opponent who plays already starts a side that waits, but not one that hasn’t pressed start', () => {
  const session = duel()
  hear.input!({ action: 'hop' })
  expect(start).not.toHaveBeenCalled()
  session.pressStart()
  // Not among `firstMoves`, so it doesn't prove that the opponent plays.
  hear.input!({ action: 'ready_up' })
  expect(start).not.toHaveBeenCalled()
  hear.input!({ action: 'hop' })
  expect(start).toHaveBeenCalledTimes(1)
  expect(button.textContent).toBe('START')
})

test('a match that is over ends the run, if there is one', () => {
  duel()
  over()
  expect(lost).not.toHaveBeenCalled()
  running = true
  over()
  expect(lost).toHaveBeenCalledTimes(1)
})
