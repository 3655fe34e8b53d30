import { byId, panels } from '../kit/dom.ts'
import { isCalm } from '../kit/motion.ts'
import { sfxBlip, unlockSound } from './sound.ts'

const ids = [
  'splashScreen',
  'howScreen',
  'duelLobbyScreen',
  'insiderScreen',
  'seekerScreen',
  'roundResultScreen',
  'duelResultScreen',
  'playersScreen',
  'distScreen',
  'readyScreen',
  'gameScreen',
  'voteScreen',
  'spyGuessScreen',
  'resultsScreen',
] as const
export type ScreenId = (typeof ids)[number]

/**
 * Milliseconds in which a new screen takes no touches. The next button often lies where the last one was: a double tap
 * would open the next player's card, or ask a question that nobody chose.
 */
const ARRIVES_MS = 300

const screens = panels(...ids)
let shown: ScreenId = 'splashScreen'

export const isShown = (id: ScreenId) => shown === id

export function goScreen(id: ScreenId) {
  // A match begins by itself: browsers complain of sound that nobody has asked for.
  if (navigator.userActivation?.hasBeenActive !== false) unlockSound()
  shown = id
  screens.show(id)
  const screen = byId(id)
  screen.animate({ opacity: [0, 1] }, isCalm() ? 120 : 350)
  screen.scrollTop = 0
  screen.inert = true
  setTimeout(() => {
    screen.inert = false
    // For the keyboard and for screen readers.
    if (shown === id) screen.focus({ preventScroll: true })
  }, ARRIVES_MS)
  sfxBlip(650, 0.08)
}
