import { SIZES } from './animals.ts'
import { type Spot, slopeAt, type Terrain, type Zone } from './terrain.ts'
import type { Visit } from './visit.ts'

/** An animal that is about to appear, in page pixels. */
export interface Arrival {
  type: Zone
  emoji: string
  left: number
  top: number
  size: number
  /** Degrees. */
  lean: number
}

export const pick = <T>(list: readonly T[], random = Math.random): T =>
  list[Math.floor(random() * list.length)]!

const drawType = (random: () => number): Zone => (random() < 0.5 ? 'grass' : random() < 0.6 ? 'tree' : 'sky')

/** So often another place is sought when nobody could reach the first. */
const TRIES = 20

/** Who comes out next, and where; nobody while there is no terrain. `isCovered` tells of places below buttons. */
export function nextArrival(
  terrain: Terrain,
  { owned }: Pick<Visit, 'owned'>,
  forced?: Zone,
  isCovered: (middle: Spot) => boolean = () => false,
  random = Math.random,
): Arrival | undefined {
  const wanted = forced ?? drawType(random)
  const type = [wanted, 'grass' as const, 'tree' as const, 'sky' as const].find(
    zone => terrain.zones[zone].length,
  )
  if (!type) return
  const size = SIZES[type]
  // Ground animals stand on their place, others have it in their middle.
  const rise = type === 'grass' ? size : size / 2
  let place: Spot
  let tries = 0
  do place = pick(terrain.zones[type], random)
  while (++tries < TRIES && isCovered({ x: place.x, y: place.y - rise + size / 2 }))
  return {
    type,
    emoji: pick([...owned[type]], random),
    left: place.x - size / 2,
    top: place.y - rise,
    size,
    lean: type === 'grass' ? slopeAt(terrain, place.x) : type === 'tree' ? random() * 28 - 14 : 0,
  }
}
