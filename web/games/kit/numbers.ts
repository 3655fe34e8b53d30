/** A peer's value as a number; `otherwise` for everything that isn't a finite one. */
export function num(value: unknown, otherwise = 0): number {
  const number = typeof value === 'string' && !value.trim() ? Number.NaN : Number(value ?? Number.NaN)
  return Number.isFinite(number) ? number : otherwise
}

export const clamp = (value: number, low: number, high: number) => Math.min(high, Math.max(low, value))

/** A peer's value inside its bounds; without a finite one, `otherwise` (the lower bound unless given). */
export function clampNum(value: unknown, low: number, high: number, otherwise = low): number {
  const number = num(value, Number.NaN)
  return Number.isNaN(number) ? otherwise : clamp(number, low, high)
}

/** The same in whole numbers: counts, places on a board. */
export const wholeNum = (value: unknown, low: number, high: number, otherwise = low): number =>
  Math.floor(clampNum(value, low, high, otherwise))

const HIGHEST_SCORE = 999_999_999

/** A score that somebody sent, as it may be shown and compared. */
export const readScore = (value: unknown) => clampNum(value, -HIGHEST_SCORE, HIGHEST_SCORE, 0)

/** Moves a shown value towards its target: `share` of the way, never past it. */
export const ease = (from: number, to: number, share: number) => from + (to - from) * clamp(share, 0, 1)

/** The same for a direction in radians, by the shorter way round. */
export function easeAngle(from: number, to: number, share: number): number {
  const turn = Math.atan2(Math.sin(to - from), Math.cos(to - from))
  return from + turn * clamp(share, 0, 1)
}
