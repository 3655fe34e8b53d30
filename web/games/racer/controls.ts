import { byId } from '../kit/dom.ts'
import type { Input } from './race.ts'
import { steering } from './steering.ts'

export function bindControls(input: Input, playing: () => boolean) {
  const surface = byId('raceCanvas')
  const hands = steering(input, () => innerWidth)

  surface.addEventListener('pointerdown', event => {
    event.preventDefault()
    if (event.pointerType === 'mouse') hands.hold('mouse', true)
    else hands.touch(event.pointerId, event.clientX)
  })
  surface.addEventListener('pointermove', event => {
    if (event.pointerType !== 'mouse') hands.drag(event.pointerId, event.clientX)
    // Browsers also tell of a mouse that rests when something else appears below it, such as the road at a start.
    else if (event.movementX || event.movementY) hands.setSteerFromX(event.clientX)
  })
  // A menu would keep to itself that the button was let go.
  surface.addEventListener('contextmenu', event => event.preventDefault())
  for (const end of ['pointerup', 'pointercancel'] as const)
    addEventListener(end, event => {
      if (event.pointerType === 'mouse') hands.hold('mouse', false)
      else hands.lift(event.pointerId)
    })

  const button = byId('nitroBtn')
  const press = (on: boolean) => {
    button.classList.toggle('held', on)
    hands.hold('button', on)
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
      if (down && event.key === ' ' && (event.target as Element).closest?.('a, button:not(#nitroBtn)')) return
      if (hands.key(event.key, down) && down) event.preventDefault()
    })
  const release = () => {
    button.classList.remove('held')
    hands.release()
  }
  addEventListener('blur', release)
  return { release }
}
