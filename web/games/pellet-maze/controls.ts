/*
 * Turns keys, swipes and pad buttons into calls of `turn`. The listeners are never removed, so a
 * second `bindControls` would make each key turn twice. Nothing here notices when `steers`
 * changes: the caller has to run the returned `applyControlMode` when a run begins or ends, or the
 * pad keeps its old visibility.
 */
import { haptic } from '../kit/app.ts'
import { byId, setText } from '../kit/dom.ts'
import { type Direction, DOWN, LEFT, RIGHT, UP } from './move.ts'
import { swipeOf } from './swipe.ts'

const KEYS: Record<string, Direction> = {
  arrowup: UP,
  w: UP,
  arrowdown: DOWN,
  s: DOWN,
  arrowleft: LEFT,
  a: LEFT,
  arrowright: RIGHT,
  d: RIGHT,
}
const PAD = { btnUp: UP, btnLeft: LEFT, btnDown: DOWN, btnRight: RIGHT }
const MODE_KEY = 'pelletChaseControls'
const fingers = matchMedia('(pointer: coarse)')

const readMode = () => {
  try {
    // Unknown values and a storage that throws both lead to swiping.
    return localStorage.getItem(MODE_KEY) === 'dpad' ? 'dpad' : 'swipe'
  } catch {
    return 'swipe'
  }
}

/** Keys, swipes and the pad; `steers` says whether a run is on. */
export function bindControls(turn: (direction: Direction) => void, steers: () => boolean) {
  let mode = readMode()

  addEventListener('keydown', event => {
    const direction = KEYS[event.key.toLowerCase()]
    // Shortcuts such as Ctrl+S stay with the browser.
    if (!direction || event.ctrlKey || event.metaKey || event.altKey) return
    event.preventDefault()
    turn(direction)
  })

  /** Where the finger came down, or was when the run began; one direction for each touch. */
  let from: { id: number; x: number; y: number } | undefined
  addEventListener('pointerdown', ({ pointerId, pointerType, clientX, clientY, target }) => {
    // A touch on a button or link is a tap, not the start of a swipe.
    if (mode !== 'swipe' || pointerType !== 'touch' || (target as Element).closest('button, a')) return
    from = { id: pointerId, x: clientX, y: clientY }
  })
  addEventListener('pointermove', ({ pointerId, clientX, clientY }) => {
    if (from?.id !== pointerId) return
    // Until the run is on, the start follows the finger, so the distance below is 0 and no turn
    // comes of it.
    if (!steers()) from = { id: pointerId, x: clientX, y: clientY }
    const direction = swipeOf(clientX - from.x, clientY - from.y)
    if (!direction) return
    // Later moves of this touch find no start and are dropped until the next `pointerdown`.
    from = undefined
    turn(direction)
    haptic('light')
  })
  for (const [id, direction] of Object.entries(PAD))
    byId(id).addEventListener('pointerdown', () => turn(direction))

  /** The pad is there for fingers, while a run is on. */
  function applyControlMode() {
    byId('touchPad').classList.toggle('hidden', mode !== 'dpad' || !fingers.matches || !steers())
    setText(byId('controlMode'), mode === 'dpad' ? 'D-pad' : 'Swipe')
  }
  byId('controlToggle').addEventListener('click', () => {
    mode = mode === 'dpad' ? 'swipe' : 'dpad'
    // If storing fails, the new mode still holds until the page is left.
    try {
      localStorage.setItem(MODE_KEY, mode)
    } catch {}
    applyControlMode()
  })
  return { applyControlMode }
}
