/** What the backend has seen so far. */
export interface Findings {
  blink: boolean
  tilt: boolean
  frames: number
}
export const nothingSeen: Findings = { blink: false, tilt: false, frames: 0 }

/** Frames that a whole check takes, as far as the display goes. */
const FULL = 30

/** Each text says whether something is still to come after it. */
export function describeProgress({ blink, tilt, frames }: Findings) {
  const isFull = frames >= FULL
  return {
    percent: Math.round(Math.min(1, frames / FULL) * 100),
    prompt: !blink ? 'Please blink naturally' : !tilt ? 'Tilt your head slightly' : 'Almost done, hold still',
    isLastPrompt: blink && tilt,
    status: !blink ? 'Detecting blink' : !tilt ? 'Detecting head tilt' : isFull ? 'Complete!' : 'Finalizing',
    isOpen: !isFull,
  }
}
