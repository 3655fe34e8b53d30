import type { GameMusicConfig } from '#core/globals/games.ts'
import { byId } from '../kit/dom.ts'
import { soundKit } from '../kit/sound.ts'
import type { Race } from './race.ts'
import { MAX_SPEED } from './tuning.ts'

const kit = soundKit({
  storageKey: 'racerMuted',
  muteButton: byId('sndBtn'),
  cues: {
    count: [{ f: 440, d: 0.08, wave: 'square', vol: 0.05 }],
    go: [{ f: 660, to: 990, d: 0.18, wave: 'square', vol: 0.06 }],
    nitro: [{ f: 180, to: 460, d: 0.3, wave: 'sawtooth', vol: 0.05 }],
    crash: [{ f: 140, to: 50, d: 0.35, wave: 'sawtooth', vol: 0.12 }],
    miss: [{ f: 980, d: 0.07, wave: 'triangle', vol: 0.05 }],
    tick: [{ f: 440, d: 0.04, wave: 'square', vol: 0.03 }],
    win: [660, 880, 1100].map((f, n) => ({ f, d: 0.16, at: 90 * n, wave: 'triangle' as const, vol: 0.06 })),
  },
})
const { engine } = kit

export const sfx: typeof kit.play = cue => {
  if (cue === 'crash') engine?.noise(0.35, 0.28, 700)
  kit.play(cue)
}

const MUSIC: GameMusicConfig = { bpm: 112, roots: [52, 48, 55, 50] }
const hum = engine?.createEngine()

/** The motor, as loud and high as it turns: once a frame, so that it comes back with the sound. */
export function engineUpdate({ player }: Race) {
  const share = player.speed / MAX_SPEED
  hum?.update(65 + 110 * share + (player.nitroActive ? 45 : 0), 0.018 + 0.012 * share)
}
export const startMusic = () => engine?.startMusic(MUSIC)
export function stopSound() {
  hum?.stop()
  engine?.stopMusic()
}
/** A page that isn't seen draws no frames, and nothing else would end it. */
for (const event of ['visibilitychange', 'pagehide'])
  addEventListener(event, () => (event === 'pagehide' || document.hidden) && hum?.stop(), { capture: true })
