import type { GameMusicConfig } from '#core/globals/games.ts'
import { type Graph, playNoise, playTone } from './graph.ts'

const TICK_MS = 90
/** Seconds. Longer than a tick, so that a late timer leaves no gap. */
const AHEAD = 0.2
const STEPS = 64
const MINOR = [0, 3, 7, 12, 7, 3]

const hz = (midi: number) => 440 * 2 ** ((midi - 69) / 12)

/** One sixteenth note of the loop: kick on the beats, hat between them, bass on eighths, arpeggio always. */
export function playStep(graph: Graph, { roots, arpNotes }: GameMusicConfig, step: number, at: number) {
  const root = roots[Math.floor(step / 16) % roots.length]
  if (root === undefined) return
  const place = step % 16
  const { music } = graph
  if (place % 4 === 0)
    playTone(graph, music, at, {
      wave: 'sine',
      freq: 120,
      to: 40,
      glide: 0.1,
      vol: 0.5,
      fade: 0.12,
      stop: 0.14,
    })
  if (place % 4 === 2)
    playNoise(graph, music, at, { filter: 'highpass', cutoff: 6000, vol: 0.12, fade: 0.04, stop: 0.05 })
  if (place % 2 === 0)
    playTone(graph, music, at, { wave: 'sawtooth', freq: hz(root - 12), vol: 0.22, fade: 0.16, stop: 0.18 })
  const notes = arpNotes?.length ? arpNotes : MINOR
  const freq = hz(root + 12 + notes[step % notes.length]!)
  playTone(graph, music, at, { wave: 'triangle', freq, vol: 0.1, fade: 0.1, stop: 0.12 })
}

/** Schedules steps a little ahead of the audio clock. `config` is asked at every step, so a new one takes over smoothly. */
export function musicLoop(graph: Graph, config: () => GameMusicConfig | null, muted: () => boolean) {
  const stepLength = 60 / (config()?.bpm || 100) / 4
  let next = graph.context.currentTime + 0.1
  let step = 0
  const timer = setInterval(() => {
    const now = graph.context.currentTime
    while (next < now + AHEAD) {
      const current = config()
      // Muted steps pass in silence: the music comes back in time. So do those that a busy page has missed.
      if (current && !muted() && next > now - stepLength)
        try {
          playStep(graph, current, step, next)
        } catch {}
      step = (step + 1) % STEPS
      next += stepLength
    }
  }, TICK_MS)
  return () => clearInterval(timer)
}
