/*
 * Carries play forward by one fixed step of a sixtieth of a second. Clocks run first, then players
 * move and eat, then ghosts move, and touches are checked last, on the new places. Everything is
 * kept in the `Game` object that is passed along; changes of mode go through `enter`, and the
 * `happens` callbacks, where given, tell the outside what took place.
 */
import { enter, type Game } from './game.ts'
import { turnBack } from './ghosts.ts'
import { simGhost } from './hunt.ts'
import { GUEST_SPAWN, isFood, PLAYER_SPAWN, type Spot, TREAT_TILE, tiles } from './maze.ts'
import { consumeInput, levelSpeed, SPEED, stepEntity, tileOf } from './move.ts'
import { advancePhase } from './phases.ts'
import { isInPlay, type Player } from './player.ts'
import { TREAT_AT, TREAT_SECS, TREATS } from './treats.ts'

/** Seconds. */
export const STEP = 1 / 60
const FRIGHT_BASE = 8
const FRIGHT_DECAY = 0.85
const FRIGHT_MIN = 1.5
const RESPAWN_SECS = 1.2
const GHOST_CHAIN = [200, 400, 800, 1600]
const EXTRA_LIFE_AT = 10_000
const PELLET_POINTS = 10
const POWER_POINTS = 50
/** Tiles between the middles of two that touch. */
const TOUCH = 0.6

/** One step of play. */
export function simulate(game: Game) {
  game.simTime += STEP
  advancePhase(game, STEP)
  if (game.treat) {
    game.treat.t -= STEP
    if (game.treat.t <= 0) game.treat = null
  }
  for (const player of game.players) simPlayer(game, player)
  // Taking the last pellet ends the step before ghosts move or touch, so nobody is hit in the step
  // that clears the maze.
  if (!game.pelletsLeft) return emptied(game)
  for (const ghost of game.ghosts) simGhost(game, ghost, STEP)
  checkCollisions(game)
}

function simPlayer(game: Game, player: Player) {
  if (!player.alive) return
  if (player.respawnT > 0) {
    player.respawnT -= STEP
    return
  }
  // A wish that can't be met yet stays queued for the next step. Turning comes before moving, so
  // this step already goes the new way.
  if (player.queuedDir && consumeInput(game.grid, player, player.queuedDir)) player.queuedDir = null
  stepEntity(game.grid, player, levelSpeed(SPEED.player, game.level), STEP)
  player.mouth += 10 * STEP
  const tile = tileOf(player)
  const code = game.grid[tile.r]?.[tile.c] ?? tiles.floor
  if (isFood(code)) eat(game, player, tile, code === tiles.power)
  if (game.treat && Math.abs(player.r - TREAT_TILE.r) < TOUCH && Math.abs(player.c - TREAT_TILE.c) < TOUCH) {
    const { kind } = game.treat
    game.treat = null
    player.score += kind.points
    game.happens.treatEaten?.(player, kind)
    maybeExtraLife(game, player)
  }
}

function eat(game: Game, player: Player, tile: Spot, isPower: boolean) {
  game.grid[tile.r]![tile.c] = tiles.floor
  game.pelletsLeft--
  game.pelletsEaten++
  player.score += isPower ? POWER_POINTS : PELLET_POINTS
  game.happens.ate?.(player, tile, isPower)
  if (isPower) {
    // Level 1 gives 8 seconds and level 2 gives 6.8; level 12 would give about 1.34 and is held at
    // 1.5. The time left is replaced, not added to.
    game.fright = Math.max(FRIGHT_MIN, FRIGHT_BASE * FRIGHT_DECAY ** (game.level - 1))
    // Fright is shared by all players, so every chain starts over, whoever ate the pellet.
    for (const each of game.players) each.chain = 0
    for (const ghost of game.ghosts) if (ghost.state === 'out') turnBack(ghost)
  }
  maybeTreat(game)
  maybeExtraLife(game, player)
}

/** After everybody's step, so that whatever was eaten in it still counts. */
function emptied(game: Game) {
  enter(game, game.duel ? 'over' : 'levelclear')
  if (game.duel) game.happens.over?.()
  else game.happens.cleared?.()
}

function maybeTreat(game: Game) {
  if (!TREAT_AT.includes(game.pelletsEaten)) return
  game.treat = { kind: TREATS[game.treatIdx]!, t: TREAT_SECS }
  game.happens.treatShown?.()
}

/** Once in a run, and never in a match. */
function maybeExtraLife(game: Game, player: Player) {
  if (game.duel || game.extraLifeGiven || player.score < EXTRA_LIFE_AT) return
  game.extraLifeGiven = true
  player.lives++
  game.happens.extraLife?.(player)
}

/** Of several ghosts that touch a player in one step, only the first one counts. */
function checkCollisions(game: Game) {
  for (const player of game.players) {
    if (!isInPlay(player)) continue
    const ghost = game.ghosts.find(
      ({ state, r, c }) => state === 'out' && Math.hypot(r - player.r, c - player.c) < TOUCH,
    )
    if (!ghost) continue
    if (game.fright <= 0) {
      hitPlayer(game, player)
      // Alone, the hit has changed the mode and the step is over. In a match that happens only
      // when nobody is left; otherwise the other player is still checked.
      if (game.mode !== 'play') return
      continue
    }
    // The fifth ghost in a chain reads index 3 again and pays 1600, while `player.chain` itself
    // goes on counting.
    const chain = Math.min(player.chain, GHOST_CHAIN.length - 1)
    player.score += GHOST_CHAIN[chain]!
    player.chain++
    ghost.state = 'eyes'
    game.happens.ghostEaten?.(player, ghost, chain, GHOST_CHAIN[chain]!)
    maybeExtraLife(game, player)
  }
}

function hitPlayer(game: Game, player: Player) {
  // Alone, no life is taken here; only the mode changes.
  if (!game.duel) {
    enter(game, 'dying')
    game.happens.hit?.(player)
    return
  }
  player.lives--
  game.happens.hit?.(player)
  if (player.lives > 0) {
    const spawn = player.idx ? GUEST_SPAWN : PLAYER_SPAWN
    Object.assign(player, spawn, { dr: 0, dc: 0, respawnT: RESPAWN_SECS })
    return
  }
  player.alive = false
  if (game.players.some(({ alive }) => alive)) return
  enter(game, 'over')
  game.happens.over?.()
}
