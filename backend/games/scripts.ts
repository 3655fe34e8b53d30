import type { GameId } from '#core/records/games.ts'
import type { Person } from '../world.ts'
import { hearHockey, playHockey } from './air-hockey.ts'
import { hearZereviz, playZereviz } from './zereviz.ts'

export interface Run {
  /** Since the end of the countdown. */
  seconds: number
  say(action: string, payload?: unknown): void
  score(score: number, meta?: unknown): void
  me: Person
  other: Person
}
/** How a scripted opponent plays one game. Without a script it only scores a point a second. */
interface Script {
  startsOnJoin?: boolean
  /** Eight times a second. */
  play?(run: Run): void
  hear?(run: Run, action: string, payload: unknown): void
}

const every = (run: Run, seconds: number) => run.seconds % seconds < 0.125
const steadily = (run: Run, points: number, seconds = 1) => {
  if (every(run, seconds)) run.score(Math.floor(run.seconds / seconds) * points)
}

export const scripts: Partial<Record<GameId, Script>> = {
  lines: {
    play(run) {
      if (every(run, 0.5)) run.say('board_sync', { g: wall(2 + (Math.floor(run.seconds / 4) % 9)) })
      if (every(run, 6)) run.score(Math.floor(run.seconds / 6) * 2, { level: 1 })
      if (run.seconds > 1 && every(run, 12)) run.say('send_garbage', { lines: 2 })
    },
  },
  'add-up': {
    play(run) {
      if (!every(run, 1.5)) return
      const filled = Math.min(15, Math.floor(run.seconds / 1.5))
      const cells = Array.from({ length: 4 }, (_, r) =>
        Array.from({ length: 4 }, (_, c) =>
          r * 4 + c < filled ? { value: 2 ** (1 + ((r + c) % 6)) } : null,
        ),
      )
      run.score(filled * 16, { maxTile: 64, cells, gameOver: false, won: false })
    },
  },
  snake: {
    play(run) {
      const angle = run.seconds / 3
      const at = (back: number) => [
        Math.round(900 + 300 * Math.cos(angle - back)),
        Math.round(900 + 300 * Math.sin(angle - back)),
      ]
      const segments = Array.from({ length: 20 }, (_, n) => at(n * 0.02))
      const score = Math.floor(run.seconds) * 5
      run.say('snake_state', {
        head: segments[0],
        angle: angle + Math.PI / 2,
        segments,
        length: 20,
        score,
        alive: true,
        color: '#4ade80',
      })
      steadily(run, 5)
    },
  },
  radevado: {
    startsOnJoin: true,
    play(run) {
      const p = Math.floor(run.seconds / 2)
      run.say('bird', { d: run.seconds * 0.4, y: 0.45 + 0.1 * Math.sin(run.seconds * 3), vy: 0, p, a: true })
      steadily(run, 1, 2)
    },
  },
  'busy-lanes': {
    play(run) {
      // The start is lane 9.
      if (every(run, 2)) run.say('hop', { dir: 'up', lane: 8 + Math.floor(run.seconds / 2), col: 8 })
      steadily(run, 1, 2)
    },
  },
  // A guest, for players with a lower id: the other page moves the maze and says how it stands.
  'pellet-maze': {
    play(run) {
      const [dr, dc] = [
        [0, -1],
        [1, 0],
        [0, 1],
        [-1, 0],
      ][Math.floor(run.seconds * 1.3) % 4]!
      if (every(run, 0.5)) run.say('pc_dir', { dr, dc })
    },
    hear(run, action, payload) {
      const { players, over } = Object(payload) as { players?: { score: number }[]; over?: number }
      if (action === 'pc_snap' && (over || every(run, 2))) run.score(players?.[1]?.score ?? 0)
    },
  },
  // Two people before their own camera; what counts is how alike they were on average.
  'mirror-match': {
    startsOnJoin: true,
    play(run) {
      const round = Math.floor(run.seconds / 12)
      if (round && every(run, 12)) run.score([72, 82, 67, 71, 70][Math.min(round, 5) - 1]!)
    },
  },
  'air-hockey': { play: playHockey, hear: hearHockey },
  artillery: {
    startsOnJoin: true,
    // Time alone scores nothing.
    play() {},
    // The lowest number lets the other side begin. Every second shot is this one's, and how far a match is, they say.
    hear(run, action, payload) {
      const said = Object(payload) as { shots?: number; n?: number }
      if (action === 'art_shot') run.say('hello', { nonce: 1, shots: Number(said.n) + 1 })
      if (action !== 'hello') return
      const shots = Number(said.shots)
      run.score(Math.max(10, 120 - 15 * shots))
      if (shots % 2 === 0) run.say('hello', { nonce: 1, shots })
      else
        run.say('art_shot', {
          n: shots,
          weapon: shots % 5 ? 'shell' : 'cluster',
          angle: 0.8,
          power: 13 + ((shots * 7) % 11) / 2,
          wind: 0,
          fromX: 130,
          steps: 90,
          nextWind: (shots % 7) - 3,
          nextDrop: shots % 4 === 3 ? { x: 300 + 20 * shots, kind: 'health' } : null,
        })
    },
  },
  // Four rounds end a duel, ten a race.
  'tap-duel': { startsOnJoin: true, play: run => steadily(run, 1, 9) },
  'tap-race': { startsOnJoin: true, play: run => run.seconds < 50 && steadily(run, 1, 5) },
  'duck-shoot': {
    startsOnJoin: true,
    play(run) {
      const shot = Math.floor(run.seconds)
      const [x, y] = [0.15 + 0.7 * ((0.618 * shot) % 1), 0.25 + 0.3 * ((0.382 * shot) % 1)]
      if (every(run, 1)) run.say('ss_shot', { x, y, hit: shot % 3 > 0 })
      steadily(run, 150)
    },
  },
  'mini-golf': {
    play(run) {
      const h = Math.min(17, Math.floor(run.seconds / 10))
      if (every(run, 0.5)) run.say('golf', { h, x: 200, y: 500 - Math.round((run.seconds % 10) * 40), s: 2 })
      if (every(run, 10) && run.seconds > 1) run.say('sink', { h, s: 3 })
      steadily(run, 97, 10)
    },
  },
  racer: {
    play(run) {
      // Up to speed within 5 s, then from lane to lane; 55 units are a meter and a point.
      const z = 10_500 * (run.seconds - 2.5 * (1 - Math.exp(-run.seconds / 2.5)))
      run.say('racer_state', { z: Math.round(z), x: 0.6 * Math.sin(run.seconds / 2) })
      if (every(run, 0.5)) run.score(Math.floor(z / 55))
    },
  },
  zereviz: { startsOnJoin: true, play: playZereviz, hear: hearZereviz },
  'sling-arrow': {
    play(run) {
      run.say('aim', { nx: Math.sin(run.seconds), ny: -0.8, p: 0.9 })
      if (every(run, 3)) run.say('shot', { a: -1.2, v: 0.9 })
      steadily(run, 10, 3)
    },
  },
}

/** A settled board of so many rows, each with one gap. */
function wall(rows: number): string {
  const row = (n: number) =>
    Array.from({ length: 10 }, (_, c) => (c === (n * 3) % 10 ? '0' : String(1 + ((c + n) % 7))))
  return Array.from({ length: 20 }, (_, r) => (r < 20 - rows ? '0'.repeat(10) : row(r).join(''))).join('')
}
