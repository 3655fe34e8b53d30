/*
 * Plays the rules and checks what comes out, from single turns to a whole run. A new game with a
 * fixed seed and emptied mocks stands ready before each test; many tests then start a run and put
 * players and ghosts on exact tiles. Time moves through `frame`, which also carries the game from
 * one mode to the next, or through direct calls of `simulate`, `simGhost` or `advancePhase` where
 * a single step or rule is of interest.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { mulberry32 } from '../kit/random.ts'
import { steer } from './bot.ts'
import { frame } from './flow.ts'
import { type Game, localPlayer, makeGame, queueDir, refill, resetRun } from './game.ts'
import type { Ghost } from './ghosts.ts'
import { ghostTarget, simGhost } from './hunt.ts'
import { DOOR, HOUSE, isFood, PORCH, passable, tiles } from './maze.ts'
import { type Direction, DOWN, isStopped, LEFT, RIGHT, UP } from './move.ts'
import { advancePhase } from './phases.ts'
import { STEP, simulate } from './rules.ts'

let game: Game
const happens = {
  cleared: vi.fn<() => void>(),
  extraLife: vi.fn<() => void>(),
  ghostEaten: vi.fn<(player: unknown, ghost: Ghost, chain: number, points: number) => void>(),
  hit: vi.fn<() => void>(),
  over: vi.fn<() => void>(),
  ready: vi.fn<(fresh: boolean) => void>(),
  treatEaten: vi.fn<() => void>(),
}

beforeEach(() => {
  for (const each of Object.values(happens)) each.mockReset()
  game = makeGame(happens, mulberry32(7))
})

const me = () => localPlayer(game)
const pass = (seconds: number) => {
  // The small remainder allowed here swallows rounding errors, which could otherwise add a step.
  for (let left = seconds; left > 1e-9; left -= STEP) frame(game, STEP)
}
/** In play, with the ghosts far from being of any interest. */
function begin({ ghosts = false } = {}) {
  resetRun(game)
  pass(2.01)
  if (!ghosts) game.ghosts = []
}
const place = (who: object, r: number, c: number, way: Direction = { dr: 0, dc: 0 }) =>
  Object.assign(who, { r, c, ...way })
const roaming = (n: number, r: number, c: number, way: Direction) => {
  // Only a ghost that is 'out' can touch a player, so the state is set whatever the ghost was
  // doing.
  const ghost = game.ghosts[n]!
  place(ghost, r, c, way)
  return Object.assign(ghost, { state: 'out', chosen: null })
}

// Much to calculate: how long it takes says nothing.
test('a long run: every pellet counts once, nobody leaves the lanes, ghosts never stand still', {
  timeout: 180_000,
}, () => {
  game = makeGame(happens, mulberry32(2))
  resetRun(game)
  const rests = new Map<Ghost, number>()
  let eaten = 0
  for (let seconds = 0; game.mode !== 'over' && seconds < 400; seconds += STEP) {
    if (game.mode === 'play') {
      const out = game.ghosts.filter(({ state }) => state === 'out')
      // Roaming ghosts are given as a danger, or as prey while more than a second of fright is
      // left; in the last second the bot already keeps away.
      queueDir(game, steer(game.grid, me(), game.fright > 1 ? [] : out, game.fright > 1 ? out : []))
    }
    frame(game, STEP)
    eaten = Math.max(eaten, game.pelletsEaten)
    if (game.mode !== 'play') continue
    expect(game.pelletsLeft).toBe(game.grid.flat().filter(isFood).length)
    expect(passable(game.grid, Math.round(me().r), Math.round(me().c))).toBe(true)
    for (const ghost of game.ghosts) {
      // Counts steps in a row without movement. Up to four are allowed, and a ghost in the house
      // may rest as long as it likes.
      rests.set(ghost, ghost.state !== 'house' && isStopped(ghost) ? (rests.get(ghost) ?? 0) + 1 : 0)
      expect(rests.get(ghost)).toBeLessThan(5)
    }
  }
  expect(happens.cleared).toHaveBeenCalled()
  // These figures belong to seed 2: a whole maze of 161 was eaten, and four hits use up three
  // lives and the extra one.
  expect(eaten).toBe(161)
  expect(happens.extraLife).toHaveBeenCalledTimes(1)
  expect(happens.hit).toHaveBeenCalledTimes(4)
  expect(happens.over).toHaveBeenCalledTimes(1)
})

test.each<
  [what: string, from: [number, number, Direction], wanted: Direction, after: [number, number, Direction]]
>([
  ['turns in the middle of a tile', [5, 4.05, LEFT], UP, [5, 4, UP]],
  ['keeps a wish that points into a wall', [1, 5, RIGHT], DOWN, [1, 5, RIGHT]],
  ['turns back at any time, without a jump', [1, 5.4, RIGHT], LEFT, [1, 5.4, LEFT]],
  ['is not drawn back by a key that is held down', [1, 5.05, RIGHT], RIGHT, [1, 5.05, RIGHT]],
  ['starts from standing', [21, 8, { dr: 0, dc: 0 }], LEFT, [21, 8, LEFT]],
  ["stays out of the ghosts' house", [8, 8, LEFT], DOWN, [8, 8, LEFT]],
])('a player %s', (_, [r, c, way], wanted, [afterR, afterC, afterWay]) => {
  begin()
  place(me(), r, c, way)
  queueDir(game, wanted)
  simulate(game)
  // The table gives places before the step's movement. In its first row 4.05 is within 0.08 of the
  // middle, so the column becomes 4 and the row goes from 5 to about 4.883.
  const moved = 7 * STEP
  expect(me()).toMatchObject(afterWay)
  expect(me().r).toBeCloseTo(afterR + afterWay.dr * moved)
  expect(me().c).toBeCloseTo(afterC + afterWay.dc * moved)
})

test('a wall stops a player in the middle of the last tile; the tunnel leads to the other side', () => {
  begin()
  place(me(), 1, 14, RIGHT)
  pass(0.5)
  expect(me()).toMatchObject({ r: 1, c: 15, dr: 0, dc: 0 })
  place(me(), 10, 0.2, LEFT)
  // 1.4 tiles lead from 0.2 past -0.5, where the column becomes 16.49, and on to just below 16.
  pass(0.2)
  expect(me().c).toBeGreaterThan(15)
})

test.each([
  ['a frightened ghost', 8, { r: 1, c: 4 }, RIGHT],
  ['a ghost in the tunnel', 0, { r: 10, c: 1 }, LEFT],
])('%s is slow, but gets on', (_, fright, { r, c }, way) => {
  begin({ ghosts: true })
  game.fright = fright
  const ghost = roaming(0, r, c, way)
  const seen = new Set<string>()
  for (let n = 0; n < 120; n++) {
    // Called directly, so `game.fright` doesn't run down and all 120 steps, two seconds, pass at
    // the slow speed.
    simGhost(game, ghost, STEP)
    seen.add(`${Math.round(ghost.r)} ${Math.round(ghost.c)}`)
  }
  expect(seen.size).toBeGreaterThan(6)
})

test('the eyes of an eaten ghost come home from everywhere within three seconds', () => {
  begin({ ghosts: true })
  const slow: string[] = []
  game.grid.forEach((row, r) => {
    row.forEach((code, c) => {
      if (code === tiles.wall || code === tiles.door || code === tiles.house) return
      for (const way of [UP, DOWN, LEFT, RIGHT]) {
        if (!passable(game.grid, r + way.dr, c + way.dc)) continue
        // Starts between two tiles, 0.3 along the way to an open neighbour, as a ghost is seldom
        // eaten exactly in a middle.
        const ghost = Object.assign(roaming(1, r + 0.3 * way.dr, c + 0.3 * way.dc, way), {
          state: 'eyes' as const,
        })
        let steps = 0
        while (ghost.state === 'eyes' && steps < 400) {
          simGhost(game, ghost, STEP)
          steps++
        }
        // 180 steps are three seconds; the limit of 400 above only keeps a lost ghost from looping
        // for ever.
        if (steps > 180) slow.push(`${r} ${c}`)
      }
    })
  })
  expect(slow).toEqual([])
  expect(game.ghosts[1]).toMatchObject({ ...HOUSE[1], state: 'house' })
})

test('ghosts leave the house in their order and scatter first', () => {
  begin({ ghosts: true })
  const [blaze, whisper, drift, mosey] = game.ghosts
  simulate(game)
  expect(blaze).toMatchObject(UP)
  expect([whisper, drift, mosey].map(ghost => ghost!.state)).toEqual(['leaving', 'house', 'house'])
  pass(6)
  expect([drift, mosey].map(ghost => ghost!.state)).not.toContain('out')
  game.pelletsEaten = 40
  pass(1)
  expect(mosey!.state).not.toBe('house')
  expect(whisper!.r).not.toBe(DOOR.r)
})

// On level 3 a scatter is 2 seconds shorter, 7 becoming 5. On level 9 the cut stops at 4, so 7
// becomes 3, and 5 would become 1 but is held at 3.
test.each([
  [1, [7, 20, 7, 20, 5, 20, 5]],
  [3, [5, 20, 5, 20, 3, 20, 3]],
  [9, [3, 20, 3, 20, 3, 20, 3]],
])('on level %d ghosts scatter and hunt in turn', (level, seconds) => {
  game.level = level
  const lengths = seconds.map((_, idx) => {
    let steps = 0
    for (; game.phase.idx === idx; steps++) advancePhase(game, 0.1)
    // Sums of 0.1 can fall just short of a limit and cost one more step; rounding down hides it,
    // 71 steps still being 7 seconds.
    return Math.floor(steps / 10)
  })
  expect(lengths).toEqual(seconds)
  for (let n = 0; n < 9999; n++) advancePhase(game, 0.1)
  expect(game.phase.idx).toBe(7)
})

test('each ghost hunts in its own way', () => {
  begin({ ghosts: true })
  game.phase = { idx: 1, t: 0 }
  place(me(), 13, 10, LEFT)
  const targets = () => game.ghosts.map(ghost => ghostTarget(game, ghost))
  roaming(0, 8, 8, LEFT)
  roaming(3, 13, 2, LEFT)
  // The player at (13, 10) looks left: (13, 6) is four tiles ahead, and (18, 8) is the first
  // ghost's (8, 8) mirrored in (13, 8), two tiles ahead.
  expect(targets()).toEqual([
    { r: 13, c: 10 },
    { r: 13, c: 6 },
    { r: 18, c: 8 },
    { r: 21, c: 1 },
  ])
  game.phase.idx = 0
  // With so few pellets left the first ghost keeps after the player even while the others scatter.
  game.pelletsLeft = 24
  expect(targets()).toEqual([
    { r: 13, c: 10 },
    { r: 1, c: 1 },
    { r: 21, c: 15 },
    { r: 21, c: 1 },
  ])
  game.fright = 1
  expect(targets()).toEqual([null, null, null, null])
})

test('a power pellet turns the hunt round: ghosts in a chain, then danger again', () => {
  begin({ ghosts: true })
  place(me(), 3, 1)
  simulate(game)
  expect(me().score).toBe(50)
  expect(game.fright).toBe(8)
  game.phase.t = 3
  for (let n = 0; n < 5; n++) {
    // The fifth round sends ghost 0 out again, to show that the points stay at 1600.
    roaming(n % 4, 3, 1, LEFT)
    simulate(game)
  }
  expect(happens.ghostEaten.mock.calls.map(call => call[3])).toEqual([200, 400, 800, 1600, 1600])
  expect(game.phase.t).toBe(3)
  game.fright = 0
  roaming(0, 3, 1, LEFT)
  simulate(game)
  expect(game.mode).toBe('dying')
})

test('a lost life keeps score and pellets; the third one ends the run', () => {
  begin({ ghosts: true })
  for (const lives of [2, 1]) {
    me().score += 10
    roaming(0, me().r, me().c, LEFT)
    simulate(game)
    pass(1.4)
    expect(game.mode).toBe('ready')
    expect(me().lives).toBe(lives)
    pass(2)
  }
  expect(me().score).toBe(20)
  expect(happens.ready.mock.calls).toEqual([[true], [false], [false]])
  roaming(0, me().r, me().c, LEFT)
  simulate(game)
  pass(1.4)
  expect(game.mode).toBe('over')
})

test('a cleared maze leads to a faster one with a better treat', () => {
  begin()
  for (const row of game.grid) for (const [c, code] of row.entries()) if (isFood(code)) row[c] = tiles.floor
  game.grid[21]![7] = tiles.pellet
  // `simulate` looks at this counter, not at the grid, so it has to match the one pellet put back
  // next to the start.
  game.pelletsLeft = 1
  queueDir(game, LEFT)
  pass(0.3)
  expect(game.mode).toBe('levelclear')
  pass(2.5)
  expect(game).toMatchObject({ mode: 'ready', level: 2, pelletsLeft: 161, pelletsEaten: 0 })
  expect(me()).toMatchObject({ score: 10, lives: 3 })
  // The next pellet is the fiftieth, at which a treat appears.
  game.pelletsEaten = 49
  pass(2)
  game.ghosts = []
  queueDir(game, LEFT)
  pass(0.3)
  expect(game.treat?.kind.points).toBe(300)
  place(me(), 12, 8)
  simulate(game)
  expect(happens.treatEaten).toHaveBeenCalledOnce()
  expect(game.treat).toBeNull()
})

test('in a match a hit sends home, and the one who is left plays on to the end', () => {
  // Set before `begin`, so that the run starts with both players.
  game.duel = { names: ['', 'Ben'] }
  begin({ ghosts: true })
  const [host, guest] = game.players as [(typeof game.players)[0], (typeof game.players)[0]]
  expect(guest.score).toBe(0)
  const hit = (player: typeof host) => {
    game.ghosts.length = 1
    // A player who is still waiting to come back can't be touched, so the wait is cut short.
    player.respawnT = 0
    place(player, 15, 8)
    roaming(0, 15, 8, LEFT)
    simulate(game)
    place(game.ghosts[0]!, PORCH.r, PORCH.c, LEFT)
  }
  hit(guest)
  expect(guest).toMatchObject({ r: 1, c: 8, lives: 2, alive: true })
  expect(guest.respawnT).toBeGreaterThan(1)
  hit(guest)
  hit(guest)
  expect(guest).toMatchObject({ lives: 0, alive: false })
  expect(game.mode).toBe('play')
  for (let n = 0; n < 3; n++) hit(host)
  expect(game.mode).toBe('over')
  expect(happens.over).toHaveBeenCalledOnce()
})

test('a refilled maze holds 161 pellets, four of them strong', () => {
  refill(game)
  const count = (code: number) => game.grid.flat().filter(each => each === code).length
  expect([count(tiles.pellet), count(tiles.power), game.pelletsTotal]).toEqual([157, 4, 161])
})
