import type { FaceExpressions } from '#core/globals/faces.ts'

export type Player = 'p1' | 'p2'
/** A face in the picture of both, in its pixels. */
export interface SeenFace {
  x: number
  width: number
  expr: FaceExpressions
}
export type Sides = Partial<Record<Player, SeenFace>>

/**
 * Who is who, going by the two faces that begin farthest left. Each belongs to the half in which its middle lies: heads
 * lean together, and over the line. Of two in one half, the right one counts.
 */
export function assignFaces(faces: SeenFace[], width: number): Sides {
  const sides: Sides = {}
  for (const face of [...faces].sort((a, b) => a.x - b.x).slice(0, 2))
    sides[face.x + face.width / 2 < width / 2 ? 'p1' : 'p2'] = face
  return sides
}

/** A head before the middle is seen in both halves: it must not be compared with itself. */
export const isSameFace = (one: Omit<SeenFace, 'expr'>, other?: Omit<SeenFace, 'expr'>): boolean => {
  if (!other) return false
  const shared = Math.min(one.x + one.width, other.x + other.width) - Math.max(one.x, other.x)
  return shared > Math.min(one.width, other.width) / 2
}
