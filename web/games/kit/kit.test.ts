/*
 * Tests the small parts that the games share, each apart from the others: numbers, loops, clocks,
 * the host's start, board size, sound and panels. Timers are fake, so a test moves time on by
 * itself and can check the very millisecond at which something happens. Where a part needs the
 * browser or the app, the test puts a simple replacement there.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { boardFactor } from './board-size.ts'
import { countdown } from './countdown.ts'
import { panels } from './dom.ts'
import { fixedSteps, frameLoop } from './frame-loop.ts'
import { clampNum, easeAngle, num, readScore, wholeNum } from './numbers.ts'
import { makeRng } from './random.ts'
import { onRoomStart } from './room.ts'
import { runClock } from './run-clock.ts'
import { soundKit } from './sound.ts'

beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

test('a seed gives the same numbers on every phone', () => {
  const rng = makeRng('m1')
  // The digits are written out because players who share a seed must get the same row of numbers;
  // a changed generator fails here.
  expect([rng(), rng(), rng()].map(n => n.toFixed(6))).toEqual(['0.962554', '0.039984', '0.724535'])
  expect(makeRng('')().toFixed(6)).toBe('0.979728')
})

test('whatever a peer sends becomes a number inside its bounds', () => {
  expect([null, undefined, '', 'x', {}, Number.NaN, '7', 'Infinity'].map(value => num(value))).toEqual([
    ...[0, 0, 0, 0, 0, 0, 7, 0],
  ])
  // Without a fallback, null ends at the lower bound, here 5; the fourth argument is what
  // unreadable input becomes.
  expect([clampNum(99, 0, 8), clampNum('-3', 0, 8), clampNum(null, 5, 8), clampNum('x', 5, 8, 6)]).toEqual([
    ...[8, 0, 5, 6],
  ])
  // Fractions are cut off, not rounded: 2.9 becomes 2.
  expect([wholeNum('2.9', 0, 8), wholeNum(1e308, 0, 8), wholeNum({}, 0, 8, 3)]).toEqual([2, 8, 3])
  expect([readScore(1e308), readScore('x'), readScore(-200)]).toEqual([999_999_999, 0, -200])
  // The turn takes the short way across the half circle. From 3 to -3 that is about 0.283, and
  // half of it leads to 3.1416; plain averaging would give 0.
  expect(easeAngle(3, -3, 0.5)).toBeCloseTo(Math.PI)
})

test('steps are the same whatever the display does, and end with the run', () => {
  const step = vi.fn<() => unknown>()
  const advance = fixedSteps(step)
  // A frame of 8.33 ms is half a step, so every second one completes a step: 60 in all.
  for (let n = 0; n < 120; n++) advance(1000 / 120)
  expect(step).toHaveBeenCalledTimes(60)
  step.mockReturnValue(false)
  // There is time for six steps, but the first returns false and the rest are dropped.
  advance(100)
  expect(step).toHaveBeenCalledTimes(61)
})

test('a frame never goes back in time nor jumps ahead, and none follows the stop', () => {
  const frames: number[] = []
  let draw: FrameRequestCallback = () => {}
  vi.stubGlobal('requestAnimationFrame', (next: FrameRequestCallback) => {
    draw = next
    // Any number but 0 will do: the loop takes 0 to mean that it isn't running.
    return 1
  })
  vi.stubGlobal('cancelAnimationFrame', () => {
    draw = () => {}
  })
  const loop = frameLoop(ms => {
    frames.push(ms)
    // The next frame is already requested when this one runs, so stopping has to cancel it; the
    // fifth call below then draws nothing.
    if (frames.length === 4) loop.stop()
  })
  loop.start()
  const start = performance.now()
  // The first time lies before the start and counts as 0. Then 11 - (-5) and 27 - 11 are 16 each,
  // and the leap of 8973 is capped at 100.
  for (const at of [-5, 11, 27, 9000, 9016]) draw(start + at)
  expect(frames).toEqual([0, 16, 16, 100])
  expect(loop.running).toBe(false)
})

test('a countdown that is started anew begins the run once', () => {
  const layer = document.createElement('div')
  const words: string[] = []
  const counter = countdown({ layer, tick: word => words.push(word) })
  const done = vi.fn()
  counter.start(done)
  vi.advanceTimersByTime(1000)
  counter.start(done)
  // The first countdown would have ended 1500 ms after the restart. That nothing happens up to
  // 2499 shows that its timers are gone.
  vi.advanceTimersByTime(2499)
  expect(done).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1)
  expect(done).toHaveBeenCalledTimes(1)
  expect(words).toEqual(['3', '2', '3', '2', '1', 'GO!'])
  expect(layer.classList).toContain('hidden')
})

test('only the host starts a room', () => {
  let say: (event: object) => void = () => {}
  const begin = vi.fn()
  onRoomStart(
    { onPeerInput: (hear: never) => (say = hear) } as never,
    () => ({ host_user_id: 7 }) as never,
    begin,
  )
  say({ action: 'room_start', user_id: 8, payload: { seed: 'mine' } })
  // A word without a sender is no host's word either.
  say({ action: 'room_start', payload: { seed: 'mine' } })
  expect(begin).not.toHaveBeenCalled()
  say({ action: 'room_start', user_id: 7, payload: { seed: 'ours' } })
  expect(begin).toHaveBeenCalledWith({ seed: 'ours' })
})

test('a board fills its room with cells of whole pixels', () => {
  const board = { width: 200, height: 400, unit: 20 }
  // The tighter side decides, and the cell is rounded down: 817 / 400 * 20 is 40.85, so 40. With
  // no room at all a cell still keeps one pixel.
  const cells = [
    [250, 543],
    [1000, 817],
    [259, 900],
    [0, 0],
  ].map(([width, height]) => boardFactor(board, width!, height!) * board.unit)
  expect(cells).toEqual([25, 40, 25, 1])
})

test('the sound button tells the app’s player whether the game is silent', () => {
  let muted = true
  const engine = { installUnlock() {}, isMuted: () => muted, setMuted: (next: boolean) => (muted = next) }
  window.GameAudio = {
    create: () => engine,
    icons: { soundOn: '<svg></svg>', soundOff: '<svg></svg>' },
  } as never
  const button = document.createElement('button')
  soundKit({ storageKey: 'testMuted', muteButton: button })
  expect([button.dataset.muted, button.textContent]).toEqual(['true', '🔇'])
  button.click()
  expect([muted, button.dataset.muted, button.textContent]).toEqual([false, 'false', '🔊'])
  // The app's player is a global, so it is taken away again for the tests that follow.
  window.GameAudio = undefined
})

test('a panel that goes takes the focus of its buttons along: the next key belongs to the game', () => {
  document.body.innerHTML =
    '<section id="lobby"><button>START</button></section><section id="over"></section>'
  const screens = panels('lobby', 'over')
  document.querySelector('button')!.focus()
  // Showing the panel that holds the focus must leave the focus alone.
  screens.show('lobby')
  expect(document.activeElement?.textContent).toBe('START')
  screens.show()
  expect(document.activeElement).toBe(document.body)
})

test('alone, a run stands still while another app is in front; with others it goes on', () => {
  const hide = (hidden: boolean) => {
    // This property covers the browser's own `hidden`. It has to be configurable so that it can be
    // set twice and deleted at the end.
    Object.defineProperty(document, 'hidden', { value: hidden, configurable: true })
    document.dispatchEvent(new Event('visibilitychange'))
  }
  const clocks = [runClock(() => false), runClock(() => true)]
  const start = clocks.map(now => now())
  hide(true)
  vi.advanceTimersByTime(30_000)
  hide(false)
  vi.advanceTimersByTime(1000)
  // The lone clock leaves out the 30 seconds in the background; the shared one counts them.
  expect(clocks.map((now, n) => now() - start[n]!)).toEqual([1000, 31_000])
  Reflect.deleteProperty(document, 'hidden')
})
