import { byId, panels } from '../kit/dom.ts'
import { haptic } from './haptic.ts'
import { sfxBlip, unlockSound } from './sound.ts'

const ids = [
  'splashScreen',
  'howScreen',
  'modeScreen',
  'gameScreen',
  'handoffScreen',
  'scoreScreen',
  'finalScreen',
] as const
export type ScreenId = (typeof ids)[number]

/** Milliseconds in which a new screen takes no taps: a double one would skip it, or a whole round. */
const ARRIVES_MS = 300

const screens = panels(...ids)
let shown: ScreenId = 'splashScreen'
let arrived = Number.NEGATIVE_INFINITY

export const isShown = (id: ScreenId) => shown === id

/** `feel`: a pattern that comes with the screen takes the place of the short pulse, which would cut it off. */
export function goScreen(id: ScreenId, feel: number | number[] = 8) {
  unlockSound()
  shown = id
  arrived = performance.now()
  screens.show(id)
  const screen = byId(id)
  screen.scrollTop = 0
  // For the keyboard and for screen readers.
  screen.focus({ preventScroll: true })
  sfxBlip(700, 0.08)
  haptic(feel)
}

document.querySelector('main')!.addEventListener(
  'click',
  event => {
    const isOfScreen = (event.target as Element).closest('section')
    if (!isOfScreen || performance.now() - arrived > ARRIVES_MS) return
    event.preventDefault()
    event.stopImmediatePropagation()
  },
  true,
)
