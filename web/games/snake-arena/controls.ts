import { byId } from '../kit/dom.ts'
import type { Input } from './arena.ts'
import { steering } from './steering.ts'

export function bindControls(input: Input, playing: () => boolean) {
  const surface = byId('arenaCanvas')
  const hands = steering(input, () => ({ x: innerWidth / 2, y: innerHeight / 2 }))

  surface.addEventListener('pointerdown', event => {
    event.preventDefault()
    if (event.pointerType === 'mouse') hands.hold(true)
    else hands.touch(event.pointerId, event)
  })
  surface.addEventListener('pointermove', event => {
    if (event.pointerType === 'mouse') hands.aim(event)
    else hands.drag(event.pointerId, event)
  })
  // A menu would keep to itself that the button was let go.
  surface.addEventListener('contextmenu', event => event.preventDefault())
  for (const end of ['pointerup', 'pointercancel'] as const)
    addEventListener(end, event => {
      if (event.pointerType === 'mouse') hands.hold(false)
      else hands.lift(event.pointerId)
    })

  const button = byId('boostBtn')
  const press = (on: boolean) => {
    button.classList.toggle('pressed', on)
    hands.press(on)
  }
  button.addEventListener('pointerdown', event => {
    event.preventDefault()
    // A finger stays with the button that it pressed unless it is let go; then sliding off counts as leaving.
    if (button.hasPointerCapture(event.pointerId)) button.releasePointerCapture(event.pointerId)
    press(true)
  })
  for (const end of ['pointerup', 'pointercancel', 'pointerleave'])
    button.addEventListener(end, () => press(false))

  // A click on the sound button must not take the space bar away from play.
  byId('sndBtn').addEventListener('mousedown', event => event.preventDefault())
  for (const kind of ['keydown', 'keyup'] as const)
    addEventListener(kind, event => {
      const down = kind === 'keydown'
      if (down && (!playing() || event.ctrlKey || event.metaKey || event.altKey)) return
      // Who has gone to a button by key presses it by key.
      if (down && event.key === ' ' && (event.target as Element).closest?.('a, button:not(#boostBtn)')) return
      if (hands.key(event.key, down) && down) event.preventDefault()
    })
  addEventListener('blur', hands.release)
}
