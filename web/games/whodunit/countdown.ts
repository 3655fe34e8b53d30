/*
 * Runs the clock of the discussion: once a second it lets `secondPassed` work on the shared state,
 * redraws the display, and plays whatever that second brings. At most one interval runs at a time,
 * held in `timer`.
 */
import { byId } from '../kit/dom.ts'
import { leap } from '../kit/motion.ts'
import { state } from './game.ts'
import { place } from './place.ts'
import { sfxHeartbeat, sfxSting } from './sound.ts'
import { BOARD_SECONDS, clock, secondPassed, timerLook } from './state.ts'

let timer: ReturnType<typeof setInterval> | undefined

export function updateBoardTimer() {
  const display = byId('boardTimer')
  display.textContent = clock(state.timeLeft)
  // Replaces all classes of the element, so the look has to come from `timerLook` alone.
  display.className = timerLook(state.timeLeft)
}

/**
 * May be called at any time: `clearInterval` ignores undefined and timers that have already ended.
 */
export const stopCountdown = () => clearInterval(timer)

/** It counts seconds in which the page was awake: nobody loses time to a phone call. */
export function startCountdown(timeUp: () => void) {
  // A second start would otherwise leave the old interval running with nothing to stop it, and
  // time would pass twice as fast.
  stopCountdown()
  state.timeLeft = BOARD_SECONDS
  updateBoardTimer()
  timer = setInterval(() => {
    const brings = secondPassed(state)
    updateBoardTimer()
    if (brings === 'sting') {
      sfxSting()
      place.light()
      leap(byId('boardTimer'))
    } else if (brings === 'heartbeat') sfxHeartbeat()
    else if (brings === 'timeUp') {
      // Stops before the callback, so that a countdown which `timeUp` might start isn't cleared
      // right after.
      stopCountdown()
      timeUp()
    }
  }, 1000)
}
