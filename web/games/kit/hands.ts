import { byId } from './dom.ts'

/** The keys that move something, and where to. */
export const ARROWS: Readonly<Record<string, readonly [across: number, down: number]>> = {
  ArrowLeft: [-1, 0],
  a: [-1, 0],
  ArrowRight: [1, 0],
  d: [1, 0],
  ArrowUp: [0, -1],
  w: [0, -1],
  ArrowDown: [0, 1],
  s: [0, 1],
}

/** Works for as long as it is held, by any finger or the mouse. */
export function holdButton(button: HTMLElement, press: (on: boolean) => void) {
  button.addEventListener('pointerdown', event => {
    event.preventDefault()
    // A finger stays with the button that it pressed unless it is let go; then sliding off counts as leaving.
    if (button.hasPointerCapture(event.pointerId)) button.releasePointerCapture(event.pointerId)
    press(true)
  })
  for (const end of ['pointerup', 'pointercancel', 'pointerleave'])
    button.addEventListener(end, () => press(false))
}

interface Keys {
  playing: () => boolean
  /** What the space bar does, too. */
  button: HTMLElement
  /** Tells whether the key plays. */
  key: (name: string, down: boolean) => boolean
}

/** The keys of a game; other buttons and the browser's own shortcuts keep theirs. */
export function playByKey({ playing, button, key }: Keys) {
  // A click on the sound button must not take the space bar away from play.
  byId('sndBtn').addEventListener('mousedown', event => event.preventDefault())
  for (const kind of ['keydown', 'keyup'] as const)
    addEventListener(kind, event => {
      const down = kind === 'keydown'
      if (down && (!playing() || event.ctrlKey || event.metaKey || event.altKey)) return
      // Who has gone to a button by key presses it by key.
      const pressed = (event.target as Element).closest?.('a, button')
      if (down && event.key === ' ' && pressed && pressed !== button) return
      if (key(event.key, down) && down) event.preventDefault()
    })
}
