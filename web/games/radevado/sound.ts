import { byId } from '../kit/dom.ts'
import { type Note, soundKit } from '../kit/sound.ts'
import { SKY_PIPES } from './sky.ts'

const tone = (f: number, d: number, vol: number, wave: Note['wave'] = 'sine', at = 0): Note => ({
  f,
  d,
  // Everything of this game is half as loud as the others'.
  vol: vol / 2,
  wave,
  at,
})

const kit = soundKit({
  storageKey: 'radevadoMuted',
  muteButton: byId('sndBtn'),
  cues: {
    flap: [tone(320, 0.05, 0.07, 'square')],
    ding: [tone(880, 0.07, 0.15)],
    medal: [
      tone(660, 0.09, 0.16, 'triangle'),
      tone(880, 0.09, 0.16, 'triangle', 90),
      tone(1100, 0.14, 0.18, 'triangle', 180),
    ],
    count: [tone(440, 0.08, 0.14)],
    go: [tone(880, 0.18, 0.2)],
    crash: [{ ...tone(600, 0.6, 0.2, 'sawtooth'), to: 90 }],
    best: [tone(784, 0.12, 0.18, 'triangle'), tone(1175, 0.2, 0.2, 'triangle', 130)],
  },
})

/** Seconds and volume of the air that some cues move. */
const AIR: Partial<Record<Parameters<typeof kit.play>[0], [number, number]>> = {
  flap: [0.05, 0.03],
  crash: [0.25, 0.08],
}
export const play: typeof kit.play = cue => {
  kit.play(cue)
  const air = AIR[cue]
  if (air) kit.engine?.noise(...air, 12_000)
}

/** Hz of the quiet note under the flight: dawn, day, dusk, night. */
const PAD_ROOTS = [220, 262, 196, 147]
const PAD_VOLUME = 0.0125

/** One note that glides on with the sky. */
function makePad() {
  let note: OscillatorNode | undefined
  let last: number | undefined
  const stop = () => {
    note?.stop()
    note = undefined
  }
  return {
    stop,
    /** The next flight begins at dawn. */
    reset() {
      last = undefined
    },
    follow(score: number) {
      const time = Math.floor(score / SKY_PIPES) % PAD_ROOTS.length
      const context = kit.engine?.context
      if (time === last || !context || kit.engine?.isMuted()) return
      last = time
      const root = PAD_ROOTS[time]!
      if (note) {
        note.frequency.setValueAtTime(note.frequency.value, context.currentTime)
        note.frequency.linearRampToValueAtTime(root, context.currentTime + 1.2)
        return
      }
      note = new OscillatorNode(context, { type: 'triangle', frequency: root })
      note.connect(new GainNode(context, { gain: PAD_VOLUME })).connect(context.destination)
      note.start()
    },
  }
}
export const pad = makePad()
byId('sndBtn').addEventListener('click', () => kit.engine?.isMuted() && pad.stop())
