import type { FaceExpressions } from '#core/globals/faces.ts'

/** Of two equally strong expressions, the earlier one counts. */
const KEYS = ['happy', 'sad', 'angry', 'surprised', 'fearful', 'disgusted', 'neutral'] as const

/** What a face shows; an expression that is missing counts as 0. */
type Shown = Partial<FaceExpressions>

export interface SimilarityResult {
  /** 0 to 100, like the shares of the breakdown. */
  total: number
  breakdown: { expr: number; intensity: number; mood: number }
  /** At least one of the faces was not found. */
  missing: boolean
}

const dominant = (face: Shown) =>
  KEYS.reduce((best, key) => ((face[key] ?? 0) > (face[best] ?? 0) ? key : best))

const intensity = ({ neutral = 0 }: Shown) => 1 - neutral

/** A hair below a half comes from adding, not from the faces. */
const percent = (share: number) => Math.round(100 * share + 1e-9)

/** How alike two faces look. Expressive ones get a little more. */
export function computeSimilarity(a?: Shown | null, b?: Shown | null): SimilarityResult {
  if (!a || !b) return { total: 0, breakdown: { expr: 0, intensity: 0, mood: 0 }, missing: true }
  const distance = KEYS.reduce((sum, key) => sum + Math.abs((a[key] ?? 0) - (b[key] ?? 0)), 0)
  const closeness = Math.max(0, 1 - distance / 2)
  const intensityMatch = 1 - Math.abs(intensity(a) - intensity(b))
  const moodMatch = dominant(a) === dominant(b) ? 1 : 0.3
  const weighted = 0.55 * closeness + 0.2 * intensityMatch + 0.25 * moodMatch
  const bonus = Math.min(0.1, (0.12 * (intensity(a) + intensity(b))) / 2)
  return {
    total: Math.min(100, percent(weighted + bonus)),
    breakdown: { expr: percent(closeness), intensity: percent(intensityMatch), mood: percent(moodMatch) },
    missing: false,
  }
}

/** Of the scores so far; 0 before the first one. */
export const average = (scores: number[]) =>
  Math.round(scores.reduce((sum, score) => sum + score, 0) / Math.max(1, scores.length))
