/** Bars that sketch how loud a voice note is. */
export const VOICE_BARS = 24
/** What the lowest bar has of the highest one. */
const LEAST = 0.2

/** Seconds that a voice note's own text tells: "Voice: 8". */
export const voiceSeconds = (content: string): number => Number(/^Voice:\s*(\d+)\s*$/.exec(content)?.[1] ?? 0)

/** The bars of a sound, each between 0.2 and 1. */
export function voiceBars(samples: Float32Array): number[] {
  const run = Math.floor(samples.length / VOICE_BARS)
  const loudest = Array.from({ length: VOICE_BARS }, (_, bar) => {
    let most = 0
    for (let i = bar * run; i < (bar + 1) * run; i++) most = Math.max(most, Math.abs(samples[i]!))
    return most
  })
  const top = Math.max(0.01, ...loudest)
  return loudest.map(most => Math.max(LEAST, most / top))
}

/** How far a bar has been played, from 0 to 1. */
export function playedPart(bar: number, position: number, length: number, bars = VOICE_BARS): number {
  if (!(position > 0 && length > 0)) return 0
  return Math.min(1, Math.max(0, (position / length) * bars - bar))
}
