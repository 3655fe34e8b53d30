import { clampNum, num, readScore, wholeNum } from '../kit/numbers.ts'
import { type Game, localPlayer, refill } from './game.ts'
import { type Ghost, type GhostState, ghostStates } from './ghosts.ts'
import { COLS, isFood, ROWS, type Spot, tiles } from './maze.ts'
import { TREAT_SECS, TREATS } from './treats.ts'

/** The host's maze at one moment, as the guest gets it. */
export interface Snapshot {
  /** From 1; smaller than the last one when the host began anew. */
  seq: number
  players: {
    r: number
    c: number
    dr: number
    dc: number
    score: number
    lives: number
    alive: 0 | 1
    /** Hit, and not back yet. */
    cd: 0 | 1
  }[]
  ghosts: { r: number; c: number; state: GhostState }[]
  fright: number
  /** Tiles that were eaten, row by row from 0. Some come again, in case they got lost. */
  eaten: number[]
  treat: { name: string; t: number } | null
  over: 0 | 1
}

const round = (value: number, digits: number) => Number(value.toFixed(digits))
export const tileIndex = ({ r, c }: Spot) => r * COLS + c

export function takeSnapshot(game: Game, seq: number, eaten: number[]): Snapshot {
  const place = ({ r, c }: Spot) => ({ r: round(r, 2), c: round(c, 2) })
  return {
    seq,
    players: game.players.map(player => ({
      ...place(player),
      dr: player.dr,
      dc: player.dc,
      score: player.score,
      lives: player.lives,
      alive: player.alive ? 1 : 0,
      cd: player.respawnT > 0 ? 1 : 0,
    })),
    ghosts: game.ghosts.map(ghost => ({ ...place(ghost), state: ghost.state })),
    fright: round(game.fright, 2),
    eaten,
    treat: game.treat && { name: game.treat.kind.name, t: round(game.treat.t, 1) },
    over: game.mode === 'over' ? 1 : 0,
  }
}

// The guest's side. Whatever comes is read with care: the other page can send anything.

type Untrusted<Message> = { [Key in keyof Message]?: unknown }

interface Place extends Spot {
  dr: number
  dc: number
}
/** Where everybody was told to be, and when that was heard. */
interface Heard {
  players: Place[]
  ghosts: (Spot & { state: GhostState })[]
  at: number
}
export interface Mirror {
  previous?: Heard
  next?: Heard
  seq: number
}

/** What can be seen and heard of a snapshot. */
export interface News {
  /** Gone since the last one. */
  pellets: Spot[]
  caught: Ghost[]
  hasScored: boolean
  isOver: boolean
}

/** Milliseconds between two snapshots. */
export const SNAP_MS = 80
const BLINK_SECS = 0.5

const list = (value: unknown): Record<string, unknown>[] =>
  Array.isArray(value) ? value.slice(0, 4).map(each => Object(each)) : []
const readSpot = ({ r, c }: Record<string, unknown>): Spot => ({
  r: clampNum(r, 0, ROWS - 1),
  c: clampNum(c, -0.5, COLS - 0.5),
})

/** Takes a snapshot over; the places of players and ghosts follow smoothly. */
export function applySnap(game: Game, mirror: Mirror, payload: Untrusted<Snapshot>, now: number): News {
  const news: News = { pellets: [], caught: [], hasScored: false, isOver: false }
  if (!Array.isArray(payload?.players)) return news
  const seq = num(payload.seq)
  if (seq < mirror.seq) refill(game)
  mirror.seq = seq

  for (const index of Array.isArray(payload.eaten) ? payload.eaten.slice(0, ROWS * COLS) : []) {
    const [r, c] = [Math.floor(index / COLS), index % COLS]
    if (!isFood(game.grid[r]?.[c] ?? tiles.floor)) continue
    game.grid[r]![c] = tiles.floor
    game.pelletsLeft--
    game.pelletsEaten++
    news.pellets.push({ r, c })
  }
  const players = list(payload.players)
  const scoreBefore = localPlayer(game).score
  for (const [n, player] of game.players.entries()) {
    const told = players[n]
    if (!told) continue
    player.score = readScore(told.score)
    player.lives = wholeNum(told.lives, 0, 9)
    player.alive = !!told.alive
    player.respawnT = told.cd ? BLINK_SECS : 0
  }
  news.hasScored = localPlayer(game).score > scoreBefore
  game.fright = clampNum(payload.fright, 0, 8)
  const treat = Object(payload.treat) as Record<string, unknown>
  game.treat =
    typeof treat.name === 'string'
      ? {
          kind: TREATS.find(({ name }) => name === treat.name) ?? TREATS[0]!,
          t: clampNum(treat.t, 0, TREAT_SECS) || 1,
        }
      : null
  mirror.previous = mirror.next
  mirror.next = {
    players: players.map(told => ({
      ...readSpot(told),
      dr: Math.sign(num(told.dr)),
      dc: Math.sign(num(told.dc)),
    })),
    ghosts: list(payload.ghosts).map(told => ({
      ...readSpot(told),
      state: ghostStates.find(state => state === told.state) ?? 'out',
    })),
    at: now,
  }
  const isEaten = (heard: Heard | undefined, n: number) => heard?.ghosts[n]?.state === 'eyes'
  news.caught = game.ghosts.filter((_, n) => isEaten(mirror.next, n) && !isEaten(mirror.previous, n))
  news.isOver = payload.over === 1
  return news
}

/** Between two columns by the shorter way, also through the tunnel. */
export function lerpWrap(from: number, to: number, share: number): number {
  const half = COLS / 2
  const a = to - from > half ? from + COLS : from
  const b = from - to > half ? to + COLS : to
  return (a + (b - a) * share + COLS) % COLS
}

/** Everybody on their way between the last two snapshots. */
export function netLerp(game: Game, { previous, next }: Mirror, now: number) {
  if (!next) return
  const share = previous ? Math.min(1, (now - next.at) / SNAP_MS) : 1
  const between = (from: Spot, to: Spot): Spot => ({
    r: from.r + (to.r - from.r) * share,
    c: lerpWrap(from.c, to.c, share),
  })
  for (const [n, player] of game.players.entries()) {
    const to = next.players[n]
    if (!to) continue
    Object.assign(player, between(previous?.players[n] ?? to, to), { dr: to.dr, dc: to.dc })
    player.mouth += 0.16
  }
  for (const [n, ghost] of game.ghosts.entries()) {
    const to = next.ghosts[n]
    if (!to) continue
    const from = previous?.ghosts[n] ?? to
    Object.assign(ghost, between(from, to), { state: to.state }, lookFrom(from, to) ?? {})
  }
}

/** Snapshots don't say where a ghost looks, but it looks where it goes. */
function lookFrom(from: Spot, to: Spot): Pick<Ghost, 'dr' | 'dc'> | undefined {
  const [down, right] = [to.r - from.r, to.c - from.c]
  if (Math.abs(down) < 0.05 && Math.abs(right) < 0.05) return
  if (Math.abs(down) > Math.abs(right)) return { dr: Math.sign(down), dc: 0 }
  // Through the tunnel the other side is near.
  return { dr: 0, dc: Math.abs(right) > COLS / 2 ? -Math.sign(right) : Math.sign(right) }
}
