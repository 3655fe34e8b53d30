import { byId } from '../kit/dom.ts'
import { holdButton, playByKey } from '../kit/hands.ts'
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
  holdButton(button, press)
  playByKey({ playing, button, key: hands.key.bind(hands) })
  const release = () => {
    button.classList.remove('held')
    hands.release()
  }
  addEventListener('blur', release)
  return { release }
}
