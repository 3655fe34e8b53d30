import { byId } from '../kit/dom.ts'
import { pace } from '../kit/pace.ts'
import { type Note, soundKit } from '../kit/sound.ts'

/** A puck that is pushed along a wall strikes in every frame: so much of it is heard. */
const STRIKE_MS = 60
const muteBtn = byId('muteBtn')

const chord =
  (...notes: number[]) =>
  (d: number): Note[] =>
    notes.map((f, n) => ({ f, d, at: 90 * n, wave: 'triangle', vol: 0.07 }))

const kit = soundKit({
  storageKey: 'airhMuted',
  muteButton: muteBtn,
  cues: {
    hit: [{ f: 300, d: 0.05, wave: 'square', vol: 0.08 }],
    wall: [{ f: 170, d: 0.04, vol: 0.04 }],
    goal: chord(660, 880, 1100)(0.12),
    own: [{ f: 130, d: 0.2, wave: 'sawtooth', vol: 0.09, to: 70 }],
    win: chord(660, 880, 1320)(0.18),
  },
})
export const sfx = kit.play

const strikes = { hit: pace(STRIKE_MS), wall: pace(STRIKE_MS) }
export function strike(cue: keyof typeof strikes) {
  if (strikes[cue]()) sfx(cue)
}

export const startMusic = () => kit.engine?.startMusic({ bpm: 116, roots: [57, 53, 60, 55] })
export const stopMusic = () => kit.engine?.stopMusic()

/** The kit's button has been pressed by now. */
function renderMute() {
  muteBtn.ariaLabel = muteBtn.dataset.muted === 'true' ? 'Unmute sound' : 'Mute sound'
}
muteBtn.addEventListener('click', renderMute)
renderMute()
