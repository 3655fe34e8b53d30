import type { Race } from '../race.ts'
import { type Segment, segmentAt, type Track, wrap } from '../track.ts'
import { DRAW_DIST, ROAD_W, SEG_LEN } from '../tuning.ts'

const FOV = 100
/** World units above the road, and behind the player's car. */
const CAM_H = 1000
const CAM_BACK = 1000
const CAM_DEPTH = 1 / Math.tan((FOV / 2) * (Math.PI / 180))

export interface View {
  width: number
  height: number
  /** What widths grow with: a window wider than it is high only shows more of the sides. */
  across: number
}
export const viewOf = (width: number, height: number): View => ({
  width,
  height,
  across: Math.min(width, 1.25 * height),
})

/** Where something stands on the screen; `w` is the half-width of the road there. */
export interface Spot {
  x: number
  y: number
  w: number
}

/** The stretch of road that is seen in one frame: `x`, `y` and `w` of each segment's near end, and one end more. */
export interface Stretch {
  base: Segment
  x: Float32Array
  y: Float32Array
  w: Float32Array
  /** What lies below is hidden by a nearer crest. */
  clip: Float32Array
  drawn: Uint8Array
  /** The highest place on the screen that it reaches. */
  top: number
}
export const newStretch = (): Stretch => ({
  base: undefined as unknown as Segment,
  x: new Float32Array(DRAW_DIST + 1),
  y: new Float32Array(DRAW_DIST + 1),
  w: new Float32Array(DRAW_DIST + 1),
  clip: new Float32Array(DRAW_DIST),
  drawn: new Uint8Array(DRAW_DIST),
  top: 0,
})

/** The far mist. */
export const FOG = Array.from({ length: DRAW_DIST }, (_, n) => Math.exp((-3.2 * n) / DRAW_DIST))

const heightAt = (track: Track, z: number) => {
  const { p1y, p2y } = segmentAt(track, z)
  return p1y + (p2y - p1y) * shareOfSegment(track, z)
}

/** Lays the road ahead out on the screen. */
export function project(stretch: Stretch, { track, player }: Race, { width, height, across }: View) {
  const camZ = wrap(player.pos - CAM_BACK, track)
  const camX = player.x * ROAD_W
  const camY = heightAt(track, player.pos) + CAM_H
  const base = segmentAt(track, camZ)
  const gone = (camZ % SEG_LEN) / SEG_LEN
  stretch.base = base

  let [x, dx] = [0, -base.curve * gone]
  let clip = height + 10
  for (let n = 0; n <= DRAW_DIST; n++) {
    const segment = track.segments[(base.index + n) % track.segments.length]!
    const dz = (n - gone) * SEG_LEN
    const scale = CAM_DEPTH / Math.max(dz, 1)
    stretch.x[n] = width / 2 + (scale * (x - camX) * across) / 2
    stretch.y[n] = height / 2 - (scale * (segment.p1y - camY) * height) / 2
    stretch.w[n] = (scale * ROAD_W * across) / 2
    x += dx
    dx += segment.curve
    if (!n) continue
    const [near, far] = [stretch.y[n - 1]!, stretch.y[n]!]
    const isSeen = dz - SEG_LEN >= 0.4 * SEG_LEN && far < clip && far < near
    stretch.clip[n - 1] = clip
    stretch.drawn[n - 1] = isSeen ? 1 : 0
    if (isSeen) clip = far
  }
  stretch.top = clip
}

/** How many segments ahead of the nearest one somebody is; undefined when out of sight. */
export function segmentsAhead({ base, drawn }: Stretch, track: Track, z: number): number | undefined {
  const count = track.segments.length
  const n = (segmentAt(track, z).index - base.index + count) % count
  return n >= 1 && n < DRAW_DIST && drawn[n] ? n : undefined
}

/** The place on segment `n` at a share of its length and so far from the road's middle; undefined behind a crest. */
export function spotOn(stretch: Stretch, n: number, share: number, off: number): Spot | undefined {
  const between = (values: Float32Array) => values[n]! + (values[n + 1]! - values[n]!) * share
  const y = between(stretch.y)
  if (y > stretch.clip[n]! + 40) return
  const w = between(stretch.w)
  return { x: between(stretch.x) + off * w, y, w }
}

/** The place of the player's own wheels, which never changes. */
export const ownSpot = ({ width, height, across }: View): Spot => {
  const scale = CAM_DEPTH / CAM_BACK
  return { x: width / 2, y: height / 2 + (scale * CAM_H * height) / 2, w: (scale * ROAD_W * across) / 2 }
}

/** How far along its segment a position lies, 0 to 1. */
export const shareOfSegment = (track: Track, z: number) => (wrap(z, track) % SEG_LEN) / SEG_LEN
