import { SEG_LEN } from './tuning.ts'

export interface Sprite {
  /** Half-widths of the road from its middle. */
  off: number
  kind: 'palm' | 'pylon'
  lean: number
}
export interface Segment {
  index: number
  /** Height at the near and at the far end. */
  p1y: number
  p2y: number
  /** Above 0 to the right. */
  curve: number
  sprite?: Sprite
}
/** A closed loop. */
export interface Track {
  segments: Segment[]
  trackLength: number
}

const LEAST_SEGMENTS = 5500
const SPRITE_EVERY = 7
/** The last segments lead back to the height of the first: farther than anybody comes in a sprint. */
const CLOSING = 1000

export const easeInOut = (a: number, b: number, t: number) => a + (b - a) * (0.5 - Math.cos(Math.PI * t) / 2)
const signOf = (random: number) => (random < 0.5 ? -1 : 1)

function addSegment(segments: Segment[], curve: number, y: number) {
  segments.push({ index: segments.length, p1y: segments.at(-1)?.p2y ?? 0, p2y: y, curve })
}

/** One section: into the bend, through it, out of it, up or down all the way. Lengths and `hill` in segments. */
function addRoad(
  segments: Segment[],
  enter: number,
  hold: number,
  leave: number,
  curve: number,
  hill: number,
) {
  const startY = segments.at(-1)?.p2y ?? 0
  const endY = startY + hill * SEG_LEN
  const height = (gone: number) => easeInOut(startY, endY, gone / (enter + hold + leave))
  for (let i = 0; i < enter; i++) addSegment(segments, easeInOut(0, curve, i / enter), height(i))
  for (let i = 0; i < hold; i++) addSegment(segments, curve, height(enter + i))
  for (let i = 0; i < leave; i++)
    addSegment(segments, easeInOut(curve, 0, i / leave), height(enter + hold + i))
}

/** Without this, a cliff would stand where the last segment meets the first. */
function closeLoop(segments: Segment[]) {
  const tooHigh = segments.at(-1)!.p2y
  for (let i = 1; i <= CLOSING; i++) {
    const segment = segments[segments.length - 1 - CLOSING + i]!
    segment.p2y -= easeInOut(0, tooHigh, i / CLOSING)
    segment.p1y = segments[segment.index - 1]!.p2y
  }
}

/** The order in which numbers are drawn is the road: two players with one seed drive the same. */
export function buildTrack(rng: () => number): Track {
  const segments: Segment[] = []
  addRoad(segments, 40, 40, 40, 0, 0)
  while (segments.length < LEAST_SEGMENTS) {
    const roll = rng()
    const length = 30 + Math.floor(rng() * 60)
    if (roll < 0.32) addRoad(segments, length, length, length, 0, (rng() - 0.5) * 24)
    else if (roll < 0.66) {
      const curve = (rng() * 4 + 1.5) * signOf(rng())
      addRoad(segments, length, length, length, curve, (rng() - 0.5) * 16)
    } else if (roll < 0.84) {
      const curve = rng() * 5 + 2
      addRoad(segments, length, length / 2, length, curve, 0)
      addRoad(segments, length, length / 2, length, -curve, 0)
    } else {
      const curve = (rng() * 2.5 + 1) * signOf(rng())
      addRoad(segments, length, length, length, curve, (rng() * 30 + 10) * signOf(rng()))
    }
  }
  closeLoop(segments)
  for (let n = 0; n < segments.length; n += SPRITE_EVERY) {
    if (rng() >= 0.7) continue
    const off = (1.3 + rng() * 0.7) * signOf(rng())
    segments[n]!.sprite = { off, kind: rng() < 0.72 ? 'palm' : 'pylon', lean: (rng() - 0.5) * 0.5 }
  }
  return { segments, trackLength: segments.length * SEG_LEN }
}

/** Any position as one on the loop. */
export const wrap = (z: number, { trackLength }: Track) => ((z % trackLength) + trackLength) % trackLength

export const segmentAt = (track: Track, z: number): Segment =>
  track.segments[Math.floor(wrap(z, track) / SEG_LEN) % track.segments.length]!

/** From one position forward to another, by the shorter way round; below 0 it lies behind. */
export function relZ(track: Track, from: number, to: number): number {
  const { trackLength } = track
  const dz = to - from
  return dz > trackLength / 2 ? dz - trackLength : dz < -trackLength / 2 ? dz + trackLength : dz
}

/** The same for what only looks ahead. */
export const ahead = (track: Track, from: number, to: number) =>
  to < from ? to - from + track.trackLength : to - from
