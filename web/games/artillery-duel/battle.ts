import type { Drop, DropKind } from './drops.ts'
import type { Point } from './flight.ts'
import { makeTank, type Tank } from './tank.ts'
import { buildTerrain, type Terrain, W } from './terrain.ts'
import type { Projectile } from './volley.ts'

/** `host` is this page's player, who is always shown on the left. */
export type Key = 'host' | 'rival'
export const otherOf = (key: Key): Key => (key === 'host' ? 'rival' : 'host')

/** What the next turn brings. */
export interface Environment {
  wind: number
  drop?: { x: number; kind: DropKind }
}

/** What pictures and sounds make of it. Places are the field's own. */
export interface Happenings {
  fired(tank: Tank): void
  /** A cluster has come apart. */
  split(): void
  hurt(tank: Tank, damage: number, isDirect: boolean): void
  shielded(tank: Tank): void
  exploded(at: Point, blastR: number, isDirect: boolean): void
  taken(tank: Tank, drop: Drop): void
}

/**
 * One match. In a duel both pages hold the same one, to the last digit: the same ground, the same tank on its left.
 * The page whose player has the right tank shows it the other way round.
 */
export interface Battle {
  phase: 'lobby' | 'aiming' | 'flying' | 'resolve' | 'ended'
  /** Whose turn it is. */
  shooter: Key
  mirrored: boolean
  terrain: Terrain
  tanks: Record<Key, Tank>
  /** Positive blows to the right. */
  wind: number
  /** Of 1/60 s, since the turn began or the last shot exploded. */
  steps: number
  turnsTaken: Record<Key, number>
  pendingTurn: Environment | undefined
  shots: Projectile[]
  drops: Drop[]
  /** As they were when the turn began. */
  turnDrops: Drop[]
  /** Where the last shot of each exploded. */
  lastImpact: Partial<Record<Key, Point>>
  random: () => number
  happens: Partial<Happenings>
}

/** New ground, fresh tanks, a first wind. */
export function makeBattle(
  random: () => number,
  mirrored = false,
  happens: Partial<Happenings> = {},
): Battle {
  const terrain = buildTerrain(random)
  const [left, right] = [makeTank(terrain, 'left'), makeTank(terrain, 'right')]
  return {
    phase: 'aiming',
    shooter: 'host',
    mirrored,
    terrain,
    tanks: mirrored ? { host: right, rival: left } : { host: left, rival: right },
    wind: randomWind(random),
    steps: 0,
    turnsTaken: { host: 0, rival: 0 },
    pendingTurn: undefined,
    shots: [],
    drops: [],
    turnDrops: [],
    lastImpact: {},
    random,
    happens,
  }
}

const WIND_MAX = 7
export const randomWind = (random: () => number) => (2 * random() - 1) * WIND_MAX

/** In an order that is the same on both pages. */
export const keysOf = ({ mirrored }: Battle): readonly Key[] =>
  mirrored ? ['rival', 'host'] : ['host', 'rival']

/** Between the field and what this page's player sees of it, in either direction. */
export const seenX = ({ mirrored }: Pick<Battle, 'mirrored'>, x: number) => (mirrored ? W - x : x)
export const seenAngle = ({ mirrored }: Pick<Battle, 'mirrored'>, angle: number) =>
  mirrored ? Math.PI - angle : angle
export const seenWind = ({ mirrored }: Pick<Battle, 'mirrored'>, wind: number) => (mirrored ? -wind : wind)
