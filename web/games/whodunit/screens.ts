import { byId, panels } from '../kit/dom.ts'
import { pulse } from '../kit/pulse.ts'
import { sfxClick, unlockSound } from './sound.ts'

const ids = [
  'splashScreen',
  'howScreen',
  'briefScreen',
  'handoffScreen',
  'investScreen',
  'boardScreen',
  'revealScreen',
] as const
export type ScreenId = (typeof ids)[number]

/**
 * Milliseconds in which a new screen takes no touches. The next button often lies where the last one was: a double tap
 * would open the other detective's clues.
 */
const ARRIVES_MS = 300

const screens = panels(...ids)
let phase: ScreenId = 'splashScreen'
let audioStarted = false

/** The screen that shows. */
export const currentScreen = () => phase

export function goScreen(id: ScreenId) {
  if (!audioStarted) unlockSound()
  audioStarted = true
  phase = id
  screens.show(id)
  const screen = byId(id)
  screen.scrollTop = 0
  screen.inert = true
  setTimeout(() => {
    screen.inert = false
    // For the keyboard and for screen readers.
    if (phase === id) screen.focus({ preventScroll: true })
  }, ARRIVES_MS)
  sfxClick(600)
  pulse('light')
}
