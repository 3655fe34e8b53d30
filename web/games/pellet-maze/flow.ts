import { enter, type Game, localPlayer, refill, startReady } from './game.ts'
import { STEP, simulate } from './rules.ts'
import { TREATS } from './treats.ts'

/** Seconds. */
const READY = 2
const DYING = 1.3
const CARD_AFTER = 0.9
const LEVEL_CLEAR = 2.4

/** Lets so many seconds of a frame pass. `rest` is what the last frame left of a step; the new rest comes back. */
export function frame(game: Game, seconds: number, rest = 0): number {
  if (game.mode !== 'play') {
    wait(game, seconds)
    return rest
  }
  let left = rest + seconds
  // Sixty frames of 16.66 ms are sixty steps: a hair less than a step counts as one.
  while (left >= STEP - 1e-6 && game.mode === 'play') {
    simulate(game)
    left -= STEP
  }
  return left
}

/** The modes that end by themselves. */
function wait(game: Game, seconds: number) {
  const before = game.modeTimer
  game.simTime += seconds
  game.modeTimer += seconds
  const reached = (moment: number) => before < moment && game.modeTimer >= moment
  if (game.mode === 'ready' && reached(READY)) startPlay(game)
  else if (game.mode === 'dying' && reached(DYING)) afterDeath(game)
  else if (game.mode === 'levelclear') {
    if (reached(CARD_AFTER)) game.happens.nextLevel?.(game.level + 1)
    if (reached(LEVEL_CLEAR)) afterLevelClear(game)
  }
}

function startPlay(game: Game) {
  enter(game, 'play')
  game.happens.started?.()
}

function afterDeath(game: Game) {
  const player = localPlayer(game)
  player.lives--
  if (player.lives > 0) return startReady(game, false, player)
  enter(game, 'over')
  game.happens.over?.()
}

function afterLevelClear(game: Game) {
  game.level++
  game.treatIdx = Math.min(game.treatIdx + 1, TREATS.length - 1)
  refill(game)
  startReady(game, true, localPlayer(game))
}
