import type { EngineHum, GameAudioEngine, GameMusicConfig } from '#core/globals/games.ts'
import { gameKeys } from '#core/storage/games.ts'
import { type Graph, makeGraph, playNoise, playTone } from './audio/graph.ts'
import { icons } from './audio/icons.ts'
import { musicLoop } from './audio/music.ts'
import { keepMuted, readMuted } from './audio/muted.ts'
import { gestureListeners } from './audio/unlock.ts'

const CHORD_STEP_MS = 90
/** A context that was told to wake does so in less. */
const WAKES_MS = 400
const DEFAULT_MUSIC: GameMusicConfig = { bpm: 100, roots: [57, 53, 60, 55] }

function create({ storageKey }: { storageKey?: string } = {}): GameAudioEngine {
  const key = storageKey || gameKeys.muted
  let muted = readMuted(key)
  let unlocked = false
  /** When a tap or the page's return began to wake the graph; 0 once it runs. */
  let woken = 0
  let graph: Graph | null = null
  let music: GameMusicConfig | null = null
  let endMusic: (() => void) | undefined
  const gestures = gestureListeners(unlock)

  /** A phone may refuse this outside a gesture; the answer comes later and must not surface as an error. */
  async function resume() {
    try {
      await graph?.context.resume()
      if (graph?.context.state === 'running') gestures.disarm()
    } catch {}
  }

  function unlock() {
    if (!graph) {
      graph = makeGraph(muted)
      graph?.context.addEventListener('statechange', () => {
        if (graph?.context.state === 'running') woken = 0
        // Another app's sound or a call has stopped ours: the next tap anywhere brings it back.
        if (unlocked && graph?.context.state !== 'running' && !document.hidden) gestures.arm()
      })
    }
    if (!graph) return
    if (graph.context.state !== 'running') woken ||= performance.now()
    void resume()
    if (unlocked) return
    try {
      // A web view lets sound out only after something was played inside the gesture itself.
      const silence = graph.context.createBufferSource()
      silence.buffer = graph.context.createBuffer(1, 1, 22050)
      silence.connect(graph.context.destination)
      silence.start()
    } catch {}
    unlocked = true
    beginMusic()
  }

  /**
   * The graph, when a sound may be heard now. One that a hidden page or a call has stopped would play all that it was
   * given at once afterwards: only what comes with the waking tap waits for it.
   */
  function audible(): Graph | null {
    if (muted || !unlocked || !graph || document.hidden) return null
    if (graph.context.state === 'running') return graph
    void resume()
    return performance.now() - woken < WAKES_MS ? graph : null
  }
  const beep: GameAudioEngine['beep'] = (freq, dur, type, vol, slideTo, slideDur) => {
    const now = audible()
    if (!now) return
    const to = slideTo ? Math.max(20, slideTo) : undefined
    const wave = type || 'sine'
    const tone = { wave, freq, to, glide: slideDur, vol: vol || 0.05, fade: dur, stop: dur + 0.02 }
    try {
      playTone(now, now.effects, now.context.currentTime, tone)
    } catch {}
  }

  function beginMusic() {
    if (graph && unlocked && music && !endMusic)
      endMusic = musicLoop(
        graph,
        () => music,
        () => muted,
      )
  }

  function createEngine(): EngineHum {
    let source: OscillatorNode | undefined
    let gain: GainNode | undefined
    const stop = () => {
      try {
        source?.stop()
      } catch {}
      source = gain = undefined
    }
    return {
      stop,
      update(freq, vol) {
        if (muted || !unlocked || !graph) return stop()
        try {
          if (!source) {
            source = graph.context.createOscillator()
            source.type = 'sawtooth'
            gain = graph.context.createGain()
            gain.gain.value = 0
            source.connect(gain).connect(graph.effects)
            source.start()
          }
          source.frequency.value = freq
          gain!.gain.value = vol
        } catch {
          stop()
        }
      },
    }
  }

  function comeBack() {
    if (!graph || !unlocked) return
    woken = performance.now()
    gestures.arm()
    void resume()
  }
  document.addEventListener('visibilitychange', () => {
    if (!document.hidden) comeBack()
    else if (unlocked) graph?.context.suspend().catch(() => {})
  })
  addEventListener('pageshow', event => event.persisted && comeBack())

  return {
    installUnlock: gestures.arm,
    unlock,
    beep,
    noise(dur, vol, cutoff) {
      const now = audible()
      if (!now) return
      const burst = { cutoff: cutoff || 1200, vol: vol || 0.2, fade: dur, stop: dur + 0.02 }
      try {
        playNoise(now, now.effects, now.context.currentTime, { filter: 'lowpass', ...burst })
      } catch {}
    },
    chord(freqs, dur, type, vol) {
      freqs.forEach((freq, n) => {
        const play = () => beep(freq, dur, type || 'triangle', vol)
        if (n) setTimeout(play, n * CHORD_STEP_MS)
        else play()
      })
    },
    startMusic(config) {
      music = config ?? DEFAULT_MUSIC
      beginMusic()
    },
    stopMusic() {
      music = null
      endMusic?.()
      endMusic = undefined
    },
    createEngine,
    setMuted(value) {
      muted = !!value
      keepMuted(key, muted)
      if (graph) graph.master.gain.value = muted ? 0 : 1
    },
    isMuted: () => muted,
    isUnlocked: () => unlocked,
    get context() {
      return graph?.context ?? null
    },
  }
}

window.GameAudio = { create, icons }
