import type { FaceExpressions } from '#core/globals/faces.ts'
import type { Challenge } from './challenges.ts'
import type { SimilarityResult } from './similarity.ts'

/** Both before one camera, or one after the other. */
export type Mode = 'split' | 'turns'

/** One player's picture of a round. */
export interface CaptureResult {
  /** JPEG data address; empty without a camera. */
  photo: string
  expr: FaceExpressions | null
}

export interface RoundResult {
  challenge: Challenge
  score: number
  breakdown: SimilarityResult['breakdown']
  p1Photo: string
  p2Photo: string
  missing: boolean
}

export const state = {
  mode: 'split' as Mode,
  /** From 0. */
  round: 0,
  totalRounds: 5,
  challenges: [] as Challenge[],
  roundResults: [] as RoundResult[],
  stream: null as MediaStream | null,
  /** Who poses now, where they take turns. */
  turnPlayer: 1 as 1 | 2,
  tempP1Photo: '',
  tempP1Expr: null as FaceExpressions | null,
  tempP2Photo: '',
  tempP2Expr: null as FaceExpressions | null,
  modelsLoaded: false,
}

export function keepCapture(player: 1 | 2, { photo, expr }: CaptureResult) {
  state[`tempP${player}Photo`] = photo
  state[`tempP${player}Expr`] = expr
}

export function clearCaptures() {
  for (const player of [1, 2] as const) keepCapture(player, { photo: '', expr: null })
}
