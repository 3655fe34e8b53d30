/*
 * Binds the controls once to the real page body, sends DOM events to them and reads the resulting
 * actions from a mock. The listeners outlive each test, so the mock, the clock and `playing` are
 * set anew before every one.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Action } from './actions.ts'
import body from './body.html?raw'
import { bindControls } from './controls.ts'

let playing = true
const act = vi.fn<(action: Action) => void>()
// The elements must exist before the controls are bound, because binding attaches listeners to
// them at once.
document.body.innerHTML = body
bindControls(act, () => playing)

beforeEach(() => {
  vi.useFakeTimers()
  act.mockReset()
  playing = true
})
afterEach(() => vi.useRealTimers())

const press = (key: string, more = {}) => {
  const event = new KeyboardEvent('keydown', { key, cancelable: true, ...more })
  dispatchEvent(event)
  // Dispatching runs the listeners synchronously, so the event already tells whether a key was
  // taken from the page.
  return event.defaultPrevented
}

test('keys play, and the page keeps those that it needs itself', () => {
  for (const key of ['ArrowLeft', 'ArrowUp', 'X', 'z', 'C', ' ']) expect(press(key)).toBe(true)
  expect(act.mock.calls.flat()).toEqual(['left', 'turn', 'turn', 'turnBack', 'hold', 'drop'])
  expect([press('c', { ctrlKey: true }), press('Tab')]).toEqual([false, false])
  playing = false
  expect(press(' ')).toBe(false)
  expect(act).toHaveBeenCalledTimes(6)
})

test('a held arrow repeats every 90 ms until the finger leaves it; other buttons act once', () => {
  const finger = (id: string, what: string) =>
    document.getElementById(id)!.dispatchEvent(new PointerEvent(what, { pointerId: 1, cancelable: true }))
  finger('btnLeft', 'pointerdown')
  // The press itself acts at 0 ms, the interval at 90 and 180 ms: three actions within 200 ms.
  vi.advanceTimersByTime(200)
  expect(act.mock.calls.flat()).toEqual(['left', 'left', 'left'])
  finger('btnLeft', 'pointerleave')
  finger('btnRotate', 'pointerdown')
  vi.advanceTimersByTime(1000)
  expect(act.mock.calls.flat().slice(3)).toEqual(['turn'])
})
