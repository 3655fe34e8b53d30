/*
 * Moves each ghost by one step of time, with simGhost as the way in. A ghost goes from house
 * through leaving to out, and one that comes home as eyes starts in the house again. On the way,
 * choose picks a direction in the middle of a tile, with ghostTarget naming the place to get near,
 * and stepEntity then walks at the speed from ghostSpeed.
 */
import type { Game } from './game.ts'
import { type Ghost, kindOf, mustChoose, turnBack } from './ghosts.ts'
import { buildGrid, HOUSE, PORCH, passable, type Spot, TUNNEL_ROW } from './maze.ts'
import { DIRECTIONS, type Direction, isReverse, levelSpeed, SPEED, stepEntity, tileOf } from './move.ts'
import { globalMode } from './phases.ts'
import { isInPlay, type Player } from './player.ts'
import { beyond, distancesTo } from './ways.ts'

/** The walls never change, so neither does the way home. */
const wayHome = distancesTo(buildGrid(), [PORCH], true)

const far = (one: Spot, other: Spot) => Math.hypot(one.r - other.r, one.c - other.c)
/** A place so many tiles ahead of somebody. */
const before = ({ r, c }: Spot, { dr, dc }: Direction, tiles: number): Spot => ({
  r: r + tiles * dr,
  c: c + tiles * dc,
})

/**
 * Either limit is enough. An endless pellet limit leaves only the seconds, and a limit of 0 lets a
 * ghost out at once. The pellets are not counted anew after a return, so a ghost with a limit of
 * 20 that comes back when 50 are eaten leaves in its next step.
 */
export function releaseDue(game: Game, { id, releaseT }: Ghost): boolean {
  const { pellets, seconds } = kindOf(id)
  return game.pelletsEaten >= pellets || releaseT >= seconds
}

/** The first ghost gets hasty when little is left: 0, 1 or 2. */
function hurry({ pelletsLeft, pelletsTotal }: Game): number {
  // Of 200 pellets, 60 left are a share of 0.3 and give 1, and 30 left are 0.15 and give 2. The
  // lower bound of 1 avoids dividing by zero.
  const left = pelletsLeft / Math.max(1, pelletsTotal)
  return left <= 0.15 ? 2 : left <= 0.3 ? 1 : 0
}

/** Where a roaming ghost wants to go, also outside the maze; nowhere when it is frightened. */
export function ghostTarget(game: Game, ghost: Ghost): Spot | null {
  if (game.fright > 0) return null
  const { corner } = kindOf(ghost.id)
  const isHasty = ghost.id === 'blaze' && hurry(game) === 2
  if (globalMode(game) === 'scatter' && !isHasty) return corner
  // The nearest player in play is the prey, and on a tie the one listed first. With nobody in play
  // the ghost heads for its corner.
  const prey = game.players
    .filter(isInPlay)
    .reduce<Player | null>((near, next) => (near && far(near, ghost) <= far(next, ghost) ? near : next), null)
  return prey ? ambush(game, ghost, prey) : corner
}

/** Each hunts in its own way. */
function ambush(game: Game, ghost: Ghost, prey: Player): Spot {
  const at = tileOf(prey)
  switch (ghost.id) {
    case 'blaze':
      return at
    case 'whisper':
      return before(at, prey, 4)
    case 'drift': {
      // Mirrors the first ghost's tile through the point two tiles ahead of the prey: with the
      // prey in column 5 walking right, that point is column 7, and a first ghost in column 4
      // gives 10.
      const ahead = before(at, prey, 2)
      const blaze = tileOf(game.ghosts[0]!)
      return { r: 2 * ahead.r - blaze.r, c: 2 * ahead.c - blaze.c }
    }
    case 'mosey':
      return far(ghost, at) > 8 ? at : kindOf('mosey').corner
  }
}

/**
 * The order matters: eyes are never slowed, and in the tunnel a frightened ghost gets the tunnel's
 * speed.
 */
export function ghostSpeed(game: Game, ghost: Ghost): number {
  if (ghost.state === 'eyes') return SPEED.eyes
  if (Math.round(ghost.r) === TUNNEL_ROW && (ghost.c < 1 || ghost.c > 15)) return SPEED.tunnel
  if (game.fright > 0) return SPEED.fright
  const speed = levelSpeed(SPEED.ghost, game.level)
  return ghost.id === 'blaze' ? speed * (1 + 0.05 * hurry(game)) : speed
}

/** Chooses the way on from the middle of a tile. */
function choose(game: Game, ghost: Ghost) {
  // Putting the ghost exactly on the middle keeps it in line with the lane it turns into, and
  // `chosen` stops it from choosing here again.
  const tile = tileOf(ghost)
  Object.assign(ghost, tile, { chosen: tile })
  const isOpen = ({ dr, dc }: Direction) =>
    passable(game.grid, tile.r + dr, tile.c + dc, ghost.state === 'eyes')
  const best = (worth: (way: Direction) => number, ways: Direction[]) =>
    ways.reduce((one, other) => (worth(other) < worth(one) ? other : one))

  // By the straight line the eyes would run in circles in some pockets of the maze.
  if (ghost.state === 'eyes')
    return Object.assign(
      ghost,
      best(way => beyond(game.grid, wayHome, tile, way), DIRECTIONS),
    )
  // A roaming ghost turns round only in a dead end. On equal distances the way that comes first in
  // DIRECTIONS wins.
  const ways = DIRECTIONS.filter(way => !isReverse(ghost, way) && isOpen(way))
  if (!ways.length) {
    turnBack(ghost)
    return
  }
  const target = ghostTarget(game, ghost)
  Object.assign(
    ghost,
    target
      ? best(way => far(before(tile, way, 1), target), ways)
      : ways[Math.floor(game.random() * ways.length)],
  )
}

const LEAVING_SPEED = 0.6 * SPEED.ghost

function leaveHouse(game: Game, ghost: Ghost, dt: number) {
  // First sideways to the porch's column, then straight up through the door, which the last
  // argument of stepEntity opens.
  const aside = PORCH.c - ghost.c
  if (Math.abs(aside) > 0.1) Object.assign(ghost, { dr: 0, dc: Math.sign(aside) })
  else Object.assign(ghost, { c: PORCH.c, dr: -1, dc: 0 })
  stepEntity(game.grid, ghost, LEAVING_SPEED, dt, true)
  if (ghost.r <= PORCH.r)
    Object.assign(ghost, { r: PORCH.r, state: 'out', dr: 0, dc: game.random() < 0.5 ? -1 : 1, chosen: null })
}

export function simGhost(game: Game, ghost: Ghost, dt: number) {
  if (ghost.state === 'house') {
    ghost.releaseT += dt
    if (!releaseDue(game, ghost)) {
      // The column shifts the phase, so ghosts side by side do not sway together.
      ghost.r += Math.sin(4 * game.simTime + ghost.c) * dt * 0.4
      return
    }
    ghost.state = 'leaving'
  }
  if (ghost.state === 'leaving') return leaveHouse(game, ghost, dt)

  const { r, c } = tileOf(ghost)
  // Checked before choosing, so the eyes stop at the porch and are set into the house without
  // walking through the door.
  if (ghost.state === 'eyes' && r === PORCH.r && c === PORCH.c) {
    Object.assign(ghost, HOUSE[1], { dr: 0, dc: 0, state: 'house', releaseT: 0 })
    return
  }
  if (mustChoose(ghost)) choose(game, ghost)
  stepEntity(game.grid, ghost, ghostSpeed(game, ghost), dt, ghost.state === 'eyes')
}
