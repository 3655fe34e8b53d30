/*
 * Sends made-up touch events through `bindControls` to pin down where a swipe starts and that one
 * touch turns once at most.
 */
import { expect, test, vi } from 'vitest'
import { bindControls } from './controls.ts'
import { type Direction, LEFT, UP } from './move.ts'

test('a finger that lies on the screen before the run begins steers it, once for each touch', () => {
  document.body.innerHTML = [
    'touchPad',
    'controlMode',
    'controlToggle',
    'btnUp',
    'btnLeft',
    'btnDown',
    'btnRight',
  ]
    .map(id => `<button id="${id}"></button>`)
    .join('')
  const turn = vi.fn<(direction: Direction) => void>()
  let steers = false
  bindControls(turn, () => steers)
  const finger = (type: string, clientX: number, clientY: number) =>
    document.body.dispatchEvent(
      new PointerEvent(type, { clientX, clientY, pointerId: 1, pointerType: 'touch', bubbles: true }),
    )
  finger('pointerdown', 100, 100)
  finger('pointermove', 160, 100)
  steers = true
  // The start moved along to 160 before the run, so this is 20 pixels to the left, too short; 130
  // makes it 30.
  finger('pointermove', 140, 100)
  expect(turn).not.toHaveBeenCalled()
  finger('pointermove', 130, 100)
  // A long way up, but this touch has already had its turn.
  finger('pointermove', 130, 20)
  expect(turn.mock.calls).toEqual([[LEFT]])
  finger('pointerdown', 130, 100)
  finger('pointermove', 130, 70)
  expect(turn.mock.lastCall).toEqual([UP])
})
