import { wav } from './wav.ts'

const RATE = 8000

/** Somebody humming for so many seconds, as a WAV file. */
export function voiceNote(seconds: number): Blob {
  const notes = [196, 220, 247, 294, 247, 220, 196]
  let turn = 0
  return wav(seconds, RATE, second => {
    turn += (2 * Math.PI * notes[Math.floor(second * 2) % notes.length]!) / RATE
    const loud = Math.sin(Math.PI * ((second * 2) % 1)) * (0.5 + 0.4 * Math.sin(second * 1.7))
    return 0.47 * loud * (Math.sin(turn) + 0.3 * Math.sin(2 * turn))
  })
}
