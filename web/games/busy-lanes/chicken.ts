import type { GamePlayer } from '#core/globals/games.ts'
import { clamp } from '../kit/numbers.ts'
import {
  columns,
  columnX,
  hasTree,
  isBusy,
  type Lane,
  laneY,
  MIDDLE,
  START_LANE,
  TILE,
  traffic,
} from './road.ts'

const stepTime = 200
/** An opponent of whom several hops wait hurries after them. */
const HURRY = 0.4
export const HOP_HEIGHT = 16
/** Half of what a vehicle can hit. */
const HALF = 15

/** Columns and lanes. */
const WAYS = new Map([
  ['up', [0, 1]],
  ['down', [0, -1]],
  ['left', [-1, 0]],
  ['right', [1, 0]],
]) as Map<string, [number, number]>
/** An opponent's word may be none of these. */
const wayOf = (move: string) => WAYS.get(move) ?? [0, 0]

export interface Chicken {
  /** The tile it stands on; during a hop, the one that it left. */
  lane: number
  column: number
  /** The first one is the hop in flight. */
  moves: string[]
  /** When that began. */
  stepStart: number | undefined
  /** Keeps chickens of one tile apart. */
  slotOffset: number
  x: number
  y: number
  z: number
  /** Radians about x and y. */
  lean: [number, number]
  wings: number
}
export type Player = Omit<GamePlayer, 'state'> & { state: Chicken }

function stand(chicken: Chicken) {
  chicken.x = columnX(chicken.column) + chicken.slotOffset
  chicken.y = laneY(chicken.lane)
  chicken.z = 0
  chicken.lean = [0, 0]
  chicken.wings = 0
}

/** Puts a player's chicken on the start lane. */
export function spawnPlayer(player: GamePlayer, slotOffset: number, column = MIDDLE): Player {
  const still = { x: 0, y: 0, z: 0, lean: [0, 0] as [number, number], wings: 0 }
  const state: Chicken = { lane: START_LANE, column, moves: [], stepStart: undefined, slotOffset, ...still }
  stand(state)
  return Object.assign(player, { state, score: 0, alive: true })
}

export function place(chicken: Chicken, lane: number, column: number) {
  Object.assign(chicken, { lane, column })
  stand(chicken)
}

/** Where it will stand after all that waits. */
function goal({ lane, column, moves }: Chicken) {
  for (const move of moves) {
    const [across, ahead] = wayOf(move)
    column += across
    lane += ahead
  }
  return { lane, column }
}

export function enqueue(chicken: Chicken, move: string, now: number) {
  chicken.moves.push(move)
  chicken.stepStart ??= now
}

/** A wish of the player or a bot; tells whether it becomes a hop. */
export function applyMoveStart(
  { alive, state }: Player,
  direction: string,
  lanes: Lane[],
  now: number,
): boolean {
  const way = WAYS.get(direction)
  // A third tap in a burst is gone: the chicken stops when the taps do.
  if (!alive || !way || state.moves.length >= 2) return false
  const from = goal(state)
  const [column, lane] = [from.column + way[0], lanes[from.lane + way[1]]]
  if (!lane || column < 0 || column >= columns || hasTree(lane, column)) return false
  enqueue(state, direction, now)
  return true
}

/** Moves the hop in flight on; tells whether it has landed. */
export function hop(player: Player, now: number): boolean {
  const chicken = player.state
  if (chicken.stepStart === undefined) return false
  const length = player.kind === 'remote' && chicken.moves.length > 1 ? HURRY * stepTime : stepTime
  const passed = now - chicken.stepStart
  const [across, ahead] = wayOf(chicken.moves[0]!)
  if (passed < length) {
    const t = Math.max(0, passed / length)
    const way = (0.5 - 0.5 * Math.cos(Math.PI * t)) * TILE
    const swing = Math.sin(Math.PI * t)
    chicken.x = columnX(chicken.column) + chicken.slotOffset + across * way
    chicken.y = laneY(chicken.lane) + ahead * way
    chicken.z = swing * HOP_HEIGHT
    chicken.lean = [-ahead * swing * 0.28, across * swing * 0.28]
    chicken.wings = swing * 0.3
    return false
  }
  chicken.moves.shift()
  // After a long silence the next hop begins now; else a burst keeps its beat.
  const next = passed > 2 * length ? now : chicken.stepStart + length
  chicken.stepStart = chicken.moves.length ? next : undefined
  // An opponent's hops come unchecked.
  place(chicken, Math.max(0, chicken.lane + ahead), clamp(chicken.column + across, 0, columns - 1))
  player.score = Math.max(player.score, chicken.lane - START_LANE)
  return true
}

/** Only the lane that it stands in counts, or has not left for good yet. */
export function checkCollision({ lane, x }: Chicken, lanes: Lane[]): boolean {
  const under = lanes[lane]
  if (!isBusy(under)) return false
  const reach = traffic[under.type].half + HALF
  return under.vehicles.some(vehicle => Math.abs(vehicle.x - x) < reach)
}

/** On its back, the head towards the start. */
export function fall(player: Player) {
  player.alive = false
  Object.assign(player.state, { z: 10, lean: [Math.PI / 2, 0], wings: 0, moves: [], stepStart: undefined })
}
