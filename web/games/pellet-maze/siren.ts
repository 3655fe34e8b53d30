/** How the siren sounds: a tone in Hz that swings so many times a second. */
interface Wail {
  tone: number
  swing: number
  volume: number
}
const DEPTH_HZ = 18
const TIERS = 4

/** Higher with every fifth of the maze that is eaten; low and fast while the ghosts are afraid. */
export function wailOf(eatenShare: number, isFright: boolean): Wail {
  if (isFright) return { tone: 95, swing: 6, volume: 0.035 }
  const tier = Math.min(TIERS, Math.floor((TIERS + 1) * eatenShare))
  return { tone: 140 + 28 * tier, swing: 2.2 + 0.5 * tier, volume: 0.028 }
}

function makeVoice(context: AudioContext) {
  const [tone, swing] = [context.createOscillator(), context.createOscillator()]
  const [depth, volume] = [context.createGain(), context.createGain()]
  tone.type = 'triangle'
  depth.gain.value = DEPTH_HZ
  swing.connect(depth).connect(tone.frequency)
  tone.connect(volume).connect(context.destination)
  tone.start()
  swing.start()
  return { context, tone, swing, volume }
}

/**
 * The one sound that goes on during play. It is made anew whenever it may be heard again: a call or another app can take
 * the sound away for good.
 */
export function siren(context: () => AudioContext | null | undefined, isMuted: () => boolean) {
  let voice: ReturnType<typeof makeVoice> | undefined
  function stop() {
    voice?.tone.stop()
    voice?.swing.stop()
    voice?.volume.disconnect()
    voice = undefined
  }
  document.addEventListener('visibilitychange', () => document.hidden && stop())
  addEventListener('pagehide', stop)
  return {
    stop,
    /** In every frame of play. */
    follow(wail: Wail) {
      const now = context()
      if (now?.state !== 'running' || isMuted()) return stop()
      voice ??= makeVoice(now)
      voice.tone.frequency.value = wail.tone
      voice.swing.frequency.value = wail.swing
      voice.volume.gain.value = wail.volume
    },
  }
}
