/*
 * Plays the rules through the game's own functions on a made-up clock: frames() calls animate once
 * per step, so wishes, hops, traffic and collisions come in the same order as in play. Before each
 * test the shared variables get a new run with sixty lanes of grass and one host on it. A test
 * then swaps single lanes for trees or cars, queues moves with press and reads back tile and
 * score.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import '../runtime/multiplayer-core.ts'
import { hashSeed, mulberry32 } from '../kit/random.ts'
import { botDecide } from './bot.ts'
import { checkCollision, type Player, place, spawnPlayer } from './chicken.ts'
import { hearHop, hearScore } from './peer.ts'
import {
  type Busy,
  buildLane,
  columnX,
  generateInitialLanes,
  isBusy,
  type Lane,
  moveTraffic,
} from './road.ts'
import { animate, type Run } from './run.ts'

const FRAME = 1000 / 60
const field = (index: number): Lane => ({ type: 'field', index })
/**
 * The list of trees may stay empty, because hasTree asks occupiedPositions alone.
 */
const forest = (index: number, ...columns: number[]): Lane => ({
  type: 'forest',
  index,
  occupiedPositions: new Set(columns),
  trees: [],
})
/**
 * Places are the x of the cars' middles in world units, not columns. They drive towards +x.
 */
const cars = (index: number, ...places: number[]): Busy => ({
  type: 'car',
  index,
  direction: false,
  speed: 2,
  vehicles: places.map(x => ({ color: 0, x })),
})

let now: number
let run: Run
let host: Player
const landed = vi.fn<(at: number) => void>()

function join(kind: 'host' | 'remote' = 'host') {
  const lobby = new window.MultiplayerCore!.Lobby()
  const player =
    kind === 'host' ? lobby.addHost('', new window.MultiplayerCore!.Controller()) : lobby.addRemote('peer')
  return spawnPlayer(player, 0)
}
function frames(ms: number) {
  // Sixty added steps of 16.67 may fall a hair short of 1000; the margin keeps that from giving an
  // extra frame. The clock stays where it ends, so the next call carries on from there.
  for (const end = now + ms; now < end - 0.01; now += FRAME) animate(run, now)
}
const press = (...moves: string[]) => {
  for (const move of moves) host.controller.push(move)
}
const tile = ({ state }: Player) => [state.lane, state.column]

beforeEach(() => {
  now = 5000
  host = join()
  landed.mockReset()
  run = {
    road: { lanes: Array.from({ length: 60 }, (_, index) => field(index)), random: mulberry32(1) },
    players: [host],
    frameAt: undefined,
    happens: { landed: () => landed(now - 5000) },
  }
})

test('a match id names one road for both, drawn in one order', () => {
  // Its first numbers are 0.963, 0.040, 0.725: a forest, its first tree low and in column 12.
  const road = () => {
    // Each call seeds its own generator; with a shared one the second road would begin where the
    // first stopped drawing.
    const random = mulberry32(hashSeed('m1'))
    return Array.from({ length: 400 }, (_, index) => buildLane(index, random))
  }
  const lanes = road()
  expect(road()).toEqual(lanes)
  expect(lanes.slice(0, 10).every(({ type }) => type === 'field')).toBe(true)
  // Lanes 0 to 9 are grass and draw nothing, so lane 10 gets the first numbers: 0.963 × 3 picks
  // index 2, the forest, 0.040 × 3 picks height 20, and 0.725 × 17 gives column 12.
  expect(lanes[10]).toMatchObject({ type: 'forest', trees: [{ height: 20, column: 12 }, {}, {}, {}] })
  // Vehicles stand on multiples of their stride, 2 for cars and 3 for trucks. An x that matches
  // none of these columns becomes undefined below.
  const columns = { car: [0, 2, 4, 6, 8, 10, 12, 14, 16], truck: [0, 3, 6, 9, 12, 15] }
  for (const lane of lanes.slice(10)) {
    if (lane.type === 'forest') expect(lane.occupiedPositions.size).toBe(4)
    if (!isBusy(lane)) continue
    const taken = lane.vehicles.map(({ x }) => columns[lane.type].find(column => columnX(column) === x))
    expect(new Set(taken).size).toBe(lane.type === 'car' ? 3 : 2)
    expect(taken).not.toContain(undefined)
  }
})

test('traffic keeps its speed, turns up at the other edge and never jumps', () => {
  const lane = cars(12, 0, 882.1)
  moveTraffic([lane], 40)
  // 2 × 40 / 16 makes 5 units. The edge lies at 714 + 168 = 882, so the second car is put on the
  // other side and doesn't drive in that step.
  expect(lane.vehicles.map(({ x }) => x)).toEqual([5, -882])
  const far = cars(24, 0)
  run.road.lanes[11] = cars(11, 0)
  run.road.lanes[24] = far
  const x = () => (run.road.lanes[11] as Busy).vehicles[0]!.x
  animate(run, now)
  // The first frame has none before it, so no time passes. The next is 200 ms later, of which 50
  // count. From lane 9 the traffic moves up to lane 23, which leaves lane 24 just outside.
  expect(x()).toBe(0)
  animate(run, now + 200)
  expect(x()).toBe((2 * 50) / 16)
  // Lanes that nobody sees stand still.
  expect(far.vehicles[0]!.x).toBe(0)
})

test('there is always road ahead of whoever is farthest', () => {
  generateInitialLanes(run.road)
  expect(run.road.lanes).toHaveLength(19)
  animate(run, now)
  // Sixteen lanes beyond the farthest player: 9 + 16 = 25, and later 100 + 16 = 116 for the peer.
  expect(run.road.lanes).toHaveLength(25)
  const peer = join('remote')
  run.players.push(peer)
  place(peer.state, 100, 8)
  animate(run, now)
  expect(run.road.lanes).toHaveLength(116)
})

test('a burst of taps gives two hops, one after the other', () => {
  press('up', 'up', 'up')
  frames(1000)
  expect(tile(host)).toEqual([11, 8])
  expect(host.score).toBe(2)
  // A hop takes 200 ms, which is twelve frames. The second starts in the very frame in which the
  // first lands, hence 24.
  expect(landed.mock.calls.map(([at]) => Math.round(at / FRAME))).toEqual([12, 24])
  // Going back to lane 9 takes no points away.
  press('down', 'down')
  frames(500)
  expect([tile(host), host.score]).toEqual([[9, 8], 2])
})

test('a page that was hidden lands one hop, and the next one begins then', () => {
  press('up', 'up')
  animate(run, now)
  now += 5000
  animate(run, now)
  expect(tile(host)).toEqual([10, 8])
  // The last of these frames comes about 167 ms after the late landing, when the second hop is
  // still in the air. The 50 ms after it pass the 200 it needs.
  frames(180)
  expect(tile(host)).toEqual([10, 8])
  frames(50)
  expect(tile(host)).toEqual([11, 8])
})

// Each row gives the host's lane, column and move, and what lies in lane 11. The last move is a
// name that plain objects inherit, so looking it up carelessly would find something.
test.each([
  ['a tree ahead', 10, 8, 'up', () => forest(11, 8)],
  ['a tree behind', 12, 8, 'down', () => forest(11, 8)],
  ['a tree on the left', 11, 9, 'left', () => forest(11, 8)],
  ['a tree on the right', 11, 7, 'right', () => forest(11, 8)],
  ['the left edge', 11, 0, 'left', () => field(11)],
  ['the right edge', 11, 16, 'right', () => field(11)],
  ['the end of the road behind', 0, 8, 'down', () => field(11)],
  ['no direction at all', 11, 8, 'constructor', () => field(11)],
])('no hop: %s', (_, lane, column, move, there) => {
  run.road.lanes[11] = there()
  place(host.state, lane, column)
  press(move)
  frames(300)
  expect(tile(host)).toEqual([lane, column])
})

test('a car hits whoever it touches, until they have left its lane', () => {
  const lanes = run.road.lanes
  lanes[10] = cars(10, 0)
  place(host.state, 10, 8)
  // Half a car is 60, which leaves 15 for the chicken: contact ends at a distance of exactly 75.
  for (const [x, isHit] of [
    [74.9, true],
    [-74.9, true],
    [75, false],
  ] as const) {
    host.state.x = x
    expect(checkCollision(host.state, lanes)).toBe(isHit)
  }

  const crashed = vi.fn()
  run.happens.crashed = crashed
  // It arrives while the chicken is in the air, on its way out.
  lanes[10] = cars(10, -75 - 12)
  place(host.state, 10, 8)
  press('up')
  // The car lacks 12 units and makes 2 in 16 ms, so it touches in the frame at 100 ms, while the
  // hop still has half its time to go.
  frames(150)
  expect(crashed).toHaveBeenCalledTimes(1)
  expect([host.alive, host.state.z]).toEqual([false, 10])
  // Whoever is down is skipped by animate, so this wish moves nobody.
  press('up')
  frames(400)
  expect(tile(host)).toEqual([10, 8])
})

test('bots play a whole road: they stop at trees and cars, get somewhere and are hit in the end', () => {
  generateInitialLanes(run.road)
  // Road and bots draw from seeded generators of their own, which makes the three minutes below
  // run the same each time.
  const random = mulberry32(3)
  const lobby = new window.MultiplayerCore!.Lobby()
  const bots = [1, 2, 3].map(n => {
    const bot: Player = spawnPlayer(
      lobby.addBot(() => botDecide(bot, run.road, random), { cooldownMs: 280 }),
      58.8 * n,
    )
    return bot
  })
  run.players = bots
  run.happens.landed = ({ state }) => {
    const lane = run.road.lanes[state.lane]!
    if (lane.type === 'forest') expect([...lane.occupiedPositions]).not.toContain(state.column)
  }
  frames(180_000)
  expect(bots.map(({ alive }) => alive)).toEqual([false, false, false])
  expect(Math.max(...bots.map(({ score }) => score))).toBeGreaterThan(5)
})

test('the opponent hops from where they say, and hurries after what waits', () => {
  const peer = join('remote')
  run.players.push(peer)
  run.road.lanes[12] = cars(12, 0)
  hearHop(peer, { dir: 'up', lane: 11, col: 8 }, run.road.lanes, now)
  // Later hops of a burst don't move them, and nothing here can hit them.
  for (let n = 0; n < 3; n++) hearHop(peer, { dir: 'up', lane: 40, col: 0 }, run.road.lanes, now)
  // While others wait a hop takes 80 ms, and the last takes the full 200; 40 are to spare. From
  // lane 11 four hops lead to 15, six beyond the start, straight through the car in lane 12.
  frames(3 * 80 + 200 + 40)
  expect([tile(peer), peer.alive, peer.score]).toEqual([[15, 8], true, 6])
  hearScore(peer, -4)
  expect(peer.score).toBe(0)
  for (let n = 0; n < 100; n++) hearHop(peer, { dir: 'left' }, run.road.lanes, now)
  // No more than 20 moves wait, however many arrive. Eight of them reach column 0, and the edge
  // stops the rest.
  expect(peer.state.moves).toHaveLength(20)
  frames(3000)
  expect(tile(peer)).toEqual([15, 0])
})

test.each([
  [1e9, 8],
  [10.5, 8],
  [-3, 8],
  [260, 8],
  [11, 17],
  ['x', 8],
  [null, null],
])('a place that can’t be is no place: lane %s, column %s', (lane, col) => {
  const peer = join('remote')
  hearHop(peer, { dir: '__proto__', lane, col }, run.road.lanes, now)
  run.players.push(peer)
  frames(300)
  expect(tile(peer)).toEqual([9, 8])
  // The road grows with the farthest player, so a lane of 1e9 taken at its word would be built up
  // to there.
  expect(run.road.lanes).toHaveLength(60)
})
