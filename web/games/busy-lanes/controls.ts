import { byId } from '../kit/dom.ts'

const BUTTONS = { btnUp: 'up', btnLeft: 'left', btnDown: 'down', btnRight: 'right' }

/** The direction buttons. They act when they are pressed, not when they are let go. */
export function bindControls(move: (direction: string) => void) {
  for (const [id, direction] of Object.entries(BUTTONS)) {
    const button = byId(id)
    button.addEventListener('pointerdown', event => {
      event.preventDefault()
      move(direction)
    })
    // Keys and screen readers press without a pointer.
    button.addEventListener('click', event => event.detail === 0 && move(direction))
  }
}
