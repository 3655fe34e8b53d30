// The lobby's play: two torches look for somebody in the villa's windows. Whoever one torch alone has found ducks; where
// both meet, hands go up.

/** Three windows for each torch, then one that they share, for two beats. */
const BEATS = 5
const ALONE = 3
const STEPS = [
  [2, 3, 1],
  [4, 1, 5],
] as const

/** The windows that both torches shine at in a beat. */
export function search(beat: number): [number, number] {
  const shared = (Math.floor(beat / BEATS) * 5 + 1) % 6
  const step = beat % BEATS
  return STEPS.map(steps => (step < ALONE ? (shared + steps[step]!) % 6 : shared)) as [number, number]
}

/** A beat in which they have met, to begin with. */
export const MEETING = ALONE
