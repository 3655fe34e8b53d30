import { countdown } from '../kit/countdown.ts'
import { byId } from '../kit/dom.ts'
import { haptic } from './haptic.ts'
import { sfxGo, sfxTick } from './sound.ts'
import { frame } from './view.ts'

const HOLD_MS = 3000
const FLASH_MS = 350

const numbers = countdown({
  layer: byId('countdown'),
  words: ['3', '2', '1', 'POSE!'],
  stepMs: 900,
  tailMs: 700,
  tick(word, isLast) {
    byId('countdown').classList.toggle('says-word', isLast)
    // The lamps come on with it, and light the faces.
    frame.light(isLast ? 1 : (4 - Number(word)) / 4)
    if (isLast) sfxGo()
    else sfxTick()
    haptic(isLast ? [0, 30, 40, 30] : 10)
  },
})
const hold = countdown({
  layer: byId('holdNumber'),
  words: ['3', '2', '1'],
  stepMs: HOLD_MS / 3,
  tailMs: HOLD_MS / 3,
  tick: sfxTick,
})

const showHold = (isOn: boolean) => byId('hold').classList.toggle('hidden', !isOn)

/** Counts down to the pose, and then on to the photo. A new call takes the place of a running one. */
export function showCountdown(takePhoto: () => void) {
  cancelPose()
  numbers.start(() => capturePhase(takePhoto))
}

function capturePhase(takePhoto: () => void) {
  showHold(true)
  byId('ringLeft').animate({ strokeDashoffset: [0, 1] }, HOLD_MS)
  hold.start(() => {
    showHold(false)
    takePhoto()
  })
}

export const isPosing = () => numbers.running || hold.running

export function cancelPose() {
  numbers.cancel()
  hold.cancel()
  showHold(false)
  frame.light(0)
}

export function flash() {
  byId('flash').animate({ opacity: [1, 0] }, { duration: FLASH_MS, easing: 'ease-out' })
}
