import { bounceOffWalls, MAX_PUCK_SPEED, movePuck, type Paddle, type Puck, speedOf } from './puck.ts'
import { HALF_Y, type Place, TABLE_W } from './table.ts'

/** Seconds. */
export const MATCH_DURATION_SEC = 90
export const WIN_GOALS = 7
const RESET_DELAY_MS = 700
const KICKOFF_DELAY_MS = 1300
const FLASH_MS = 450
const WALL_RESTITUTION = 0.95
/** Below it the puck comes to rest. */
const STOP_SPEED = 0.4

/** The own player is the host of this page's table, whoever moves the puck of a duel. */
type Side = 'host' | 'rival'

interface Happenings {
  wall: (puck: Puck) => void
  hit: (paddle: Paddle, puck: Puck) => void
  goal: (scorer: Side) => void
}

export interface Game {
  running: boolean
  /** Milliseconds of play on this page: no time passes while the match rests. */
  now: number
  /** When the match clock started. */
  startedAt: number
  /** Seconds. */
  timeLeft: number
  puck: Puck
  hostPaddle: Paddle
  rivalPaddle: Paddle
  scoreHost: number
  scoreRival: number
  /** The puck waits, until `pauseUntil`. */
  paused: boolean
  pauseUntil: number
  /** What stands on the table while the puck waits. */
  banner: 'ready' | Side | undefined
  /** The half in which a goal was let in lights up. */
  flash: { side: Side; until: number } | undefined
  /** Where the puck was last, oldest first. */
  trail: Place[]
  readonly happens: Partial<Happenings>
  readonly random: () => number
}

const putDown = (x: number, y: number): Paddle => ({ x, y, prevX: x, prevY: y })

const layOut = () => ({
  timeLeft: MATCH_DURATION_SEC,
  puck: { x: TABLE_W / 2, y: HALF_Y, vx: 0, vy: 0 },
  hostPaddle: putDown(300, 780),
  rivalPaddle: putDown(300, 120),
  scoreHost: 0,
  scoreRival: 0,
  banner: undefined,
  flash: undefined,
  trail: [],
})

export const makeGame = (happens: Partial<Happenings> = {}, random = Math.random): Game => ({
  running: false,
  now: 0,
  startedAt: 0,
  paused: false,
  pauseUntil: 0,
  ...layOut(),
  happens,
  random,
})

/** Everybody at their places, before a match and after one. */
export const clearTable = (game: Game) => void Object.assign(game, layOut())

export function beginMatch(game: Game, now: number) {
  clearTable(game)
  Object.assign(game, { running: true, startedAt: now, banner: 'ready' })
  resetPuck(game, now, undefined, KICKOFF_DELAY_MS)
}

export function passTime(game: Game, ms: number) {
  game.now += ms
  game.timeLeft = Math.max(0, MATCH_DURATION_SEC - (game.now - game.startedAt) / 1000)
}

/** Back to the middle, and from there towards who let it in. */
function resetPuck(game: Game, now: number, loser?: Side, delay = RESET_DELAY_MS) {
  const vx = 3 * (game.random() - 0.5)
  const down = loser ? loser === 'host' : game.random() < 0.5
  Object.assign(game.puck, { x: TABLE_W / 2, y: HALF_Y, vx, vy: down ? 4 : -4 })
  Object.assign(game, { paused: true, pauseUntil: now + delay, trail: [] })
}

export function endPause(game: Game) {
  game.paused = false
  game.banner = undefined
}

export const checkWin = ({ scoreHost, scoreRival }: Pick<Game, 'scoreHost' | 'scoreRival'>) =>
  Math.max(scoreHost, scoreRival) >= WIN_GOALS

function onGoal(game: Game, scorer: Side, now: number) {
  const loser = scorer === 'host' ? 'rival' : 'host'
  game[scorer === 'host' ? 'scoreHost' : 'scoreRival']++
  game.banner = scorer
  game.flash = { side: loser, until: now + FLASH_MS }
  // After the last one it stays where it went in.
  if (!checkWin(game)) resetPuck(game, now, loser)
  game.happens.goal?.(scorer)
}

/** One frame of the puck, `f` reference frames long, where this page moves it. */
export function simulatePuck(game: Game, f: number, now: number) {
  if (game.paused) {
    if (now < game.pauseUntil) return
    endPause(game)
  }
  const { puck, happens } = game
  movePuck(puck, f, {
    paddles: [game.hostPaddle, game.rivalPaddle],
    edges() {
      if (speedOf(puck) < STOP_SPEED) puck.vx = puck.vy = 0
      const end = bounceOffWalls(puck, WALL_RESTITUTION, happens.wall)
      if (end) onGoal(game, end === 'top' ? 'host' : 'rival', now)
      return !end
    },
    hit: paddle => happens.hit?.(paddle, puck),
    settle() {
      const kept = Math.min(1, MAX_PUCK_SPEED / speedOf(puck))
      if (kept < 1) Object.assign(puck, { vx: kept * puck.vx, vy: kept * puck.vy })
    },
  })
}
