/*
 * Passes pointer, button and key events on to one steering object, which gets the shared `input`.
 * Mouse and touch take separate ways: touches carry their pointer id, so that several fingers can
 * be told apart.
 */
import { byId } from '../kit/dom.ts'
import { holdButton, playByKey } from '../kit/hands.ts'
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
  // Heard on the window, so that a release outside the canvas counts too.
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
  holdButton(button, press)
  playByKey({ playing, button, key: hands.key.bind(hands) })
  // A window without focus gets no key releases, so held controls would otherwise stay held.
  addEventListener('blur', hands.release)
}
