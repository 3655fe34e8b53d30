/*
 * Checks the rules of a run without a page. Each test gets a fresh player with seeded randomness,
 * a clock set by hand and mocked callbacks, arranges a board or a piece, and then drives the run
 * by moves, `simulate` or `finishLock`. Time comes in two ways: `simulate` is told how many
 * milliseconds pass, while the age of garbage is read from `now`.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { mulberry32 } from '../kit/random.ts'
import { addGarbage, type Board, decodeBoard, emptyBoard, encodeBoard } from './board.ts'
import { planPiece, playPiece } from './bot.ts'
import { gravityMs, simulate } from './fall.ts'
import { hardDrop, softDrop, tryHold, tryMove, tryRotate } from './moves.ts'
import { makePieceFromKey, type PieceKey } from './pieces.ts'
import { makePlayer, type Player, resetPlayer } from './player.ts'
import { finishLock, pendingTotal } from './settle.ts'

let now: number
let player: Player
const happens = {
  attack: vi.fn<(lines: number) => void>(),
  buried: vi.fn<() => void>(),
  filled: vi.fn<(rows: number[]) => void>(),
  locked: vi.fn<() => void>(),
  settled: vi.fn<() => void>(),
  toppedOut: vi.fn<() => void>(),
}

beforeEach(() => {
  now = 10_000
  // The mocks are shared by all tests, so calls from the one before must be forgotten.
  for (const each of Object.values(happens)) each.mockReset()
  player = makePlayer(happens, mulberry32(7), () => now)
  resetPlayer(player)
})

/** A board whose lowest rows are these; `.` is empty. */
const bottom = (...rows: string[]): Board => [
  ...emptyBoard().slice(rows.length),
  ...rows.map(row => [...row].map(cell => (cell === '.' ? 0 : 1))),
]
/**
 * Swaps in a piece without touching the queue; what `place` leaves out stays at column 3, row 0,
 * unturned.
 */
const fall = (key: PieceKey, place: { x?: number; y?: number; rot?: number } = {}) => {
  player.piece = Object.assign(makePieceFromKey(key), place)
}
const where = () => player.piece && [player.piece.x, player.piece.y, player.piece.rot]
/** The whole rest of a lock: the flash of full rows. */
const flash = () => simulate(player, 180)

test('a long run: no block appears from nowhere or gets lost', () => {
  let pieces = 0
  while (pieces < 140 && player.alive) {
    playPiece(player, planPiece(player))
    pieces++
    // Full rows still lie on the board while they flash and are not yet in `lines`, so the sum
    // below holds only afterwards.
    if (player.clearing) flash()
    const blocks = player.board.flat().filter(Boolean).length
    // Each piece brings four blocks and each line takes ten: five pieces and one line leave 20 −
    // 10 = 10.
    expect(blocks + player.lines * 10).toBe(pieces * 4)
    expect(player.queue).toHaveLength(3)
  }
  expect(pieces).toBe(140)
  expect(player.level).toBe(1 + Math.floor(player.lines / 10))
})

test('of every seven pieces each kind comes once', () => {
  const keys = Array.from({ length: 21 }, () => {
    const { key } = player.piece!
    // Finishes a lock without placing anything, so the board stays empty and only the dealing is
    // tested.
    finishLock(player, 0)
    return key
  })
  for (const start of [0, 7, 14]) expect(new Set(keys.slice(start, start + 7)).size).toBe(7)
})

test('gravity grows faster until one row takes 50 ms', () => {
  const table = [1000, 800, 640, 512, 410, 328, 262, 210, 168, 134, 107, 86, 69, 55, 50, 50]
  expect(table.map((_, n) => gravityMs(n + 1))).toEqual(table)
  player.level = 30
  fall('T')
  // 100 ms would be enough for two rows at this level, but one call lets the piece fall by one.
  simulate(player, 100)
  expect(where()).toEqual([3, 1, 0])
})

// `after` is column, row and quarter turns. The T at row 18 would reach row 20, below the floor,
// when turned; the third kick, one left and one up, is the first that fits.
test.each<[what: string, key: PieceKey, place: object, direction: 1 | -1, after: number[] | null]>([
  ['turns in the open', 'T', {}, 1, [3, 0, 1]],
  ['steps away from the left wall', 'T', { x: -1, y: 5, rot: 1 }, -1, [0, 5, 0]],
  ['steps away from the right wall', 'J', { x: 8, y: 5, rot: 3 }, 1, [7, 5, 0]],
  ['lifts off the floor', 'T', { x: 3, y: 18, rot: 0 }, 1, [2, 17, 1]],
  ['jumps two columns', 'I', { x: -2, y: 5, rot: 1 }, 1, [0, 5, 2]],
  ['stands up in the air', 'I', { x: 3, y: 18, rot: 0 }, 1, [4, 16, 1]],
])('a piece that %s', (_, key, place, direction, after) => {
  fall(key, place)
  expect(tryRotate(player, direction)).toBe(!!after)
  expect(where()).toEqual(after)
})

test('a turn fails where nothing fits, and a square always turns without moving', () => {
  player.board = bottom(...Array(18).fill('XXXX.XXXXX'))
  fall('I', { x: 2, y: 8, rot: 1 })
  expect(tryRotate(player, 1)).toBe(false)
  expect(where()).toEqual([2, 8, 1])
  fall('O', { y: 0 })
  // The square rests on the filled rows, so a renewal by the turn would show as 0.
  player.lockT = 300
  expect(tryRotate(player, -1)).toBe(true)
  expect(where()).toEqual([3, 0, 3])
  expect(player.lockT).toBe(300)
})

test('a resting piece locks after 500 ms; moves renew that fifteen times', () => {
  fall('T', { y: 18 })
  for (let n = 0; n < 15; n++) {
    simulate(player, 499)
    expect(tryMove(player, n % 2 ? -1 : 1)).toBe(true)
  }
  expect(softDrop(player)).toBe(false)
  simulate(player, 499)
  // The sixteenth step still moves the piece but renews nothing, so 499 and 1 ms make the full
  // 500.
  tryMove(player, -1)
  expect(happens.locked).not.toHaveBeenCalled()
  simulate(player, 1)
  expect(happens.locked).toHaveBeenCalledTimes(1)
})

test('a piece that leaves its ledge falls again and keeps its used renewals', () => {
  player.board = bottom('XXXXX.....')
  fall('O', { x: 3, y: 17 })
  tryMove(player, -1)
  tryMove(player, 1)
  simulate(player, 400)
  // The square fills columns 1 and 2 of its box. This step takes it from board columns 4 and 5 to
  // 5 and 6, past the ledge's end at column 4.
  tryMove(player, 1)
  simulate(player, 16)
  expect([player.lockT, player.lockResets, player.lastDrop]).toEqual([0, 2, 16])
})

test('hold swaps once for each piece, and the swapped one comes from the top', () => {
  const [first, next] = [player.piece!.key, player.queue[0]!.key]
  // Turned first, so that its return with rotation 0 shows that the turn was dropped.
  tryRotate(player, 1)
  expect(tryHold(player)).toBe(true)
  expect([player.hold, player.piece!.key, player.queue.length]).toEqual([first, next, 3])
  expect(tryHold(player)).toBe(false)
  hardDrop(player)
  const third = player.piece!.key
  expect(tryHold(player)).toBe(true)
  expect([player.hold, player.piece!.key]).toEqual([third, first])
  expect(where()).toEqual([3, 0, 0])
})

test('full rows flash, then go; meanwhile nothing can be moved', () => {
  player.board = bottom('X.........', 'XXX....XXX')
  fall('I')
  hardDrop(player)
  expect(happens.filled).toHaveBeenCalledWith([19])
  expect([tryMove(player, 1), tryHold(player), softDrop(player)]).toEqual([false, false, false])
  simulate(player, 179)
  expect(player.lines).toBe(0)
  simulate(player, 1)
  expect(player.lines).toBe(1)
  expect(player.board).toEqual(bottom('X.........'))
})

// A lock of 0 rows breaks the combo. Two fours in a row send 4, then 4 + 1 for the repeated four +
// 1 for the combo; with a gap between them the combo's row is missing and the second sends 5.
test.each<[what: string, locks: number[], attacks: number[]]>([
  ['a lone row sends nothing, the next one does', [1, 1], [1]],
  ['two, three and four rows', [2, 0, 3, 0, 4], [1, 2, 4]],
  ['four rows twice in a row', [4, 4], [4, 6]],
  ['a gap ends the combo, not the run of fours', [4, 0, 4], [4, 5]],
  ['two rows end the run of fours', [4, 2, 4], [4, 2, 6]],
  ['the bonus ends at three', [1, 1, 1, 1, 1, 1], [1, 2, 3, 3, 3]],
])('attack: %s', (_, locks, attacks) => {
  for (const rows of locks) finishLock(player, rows)
  expect(happens.attack.mock.calls.flat()).toEqual(attacks)
  expect(player.sent).toBe(attacks.reduce((sum, lines) => sum + lines, 0))
})

test('an attack first cancels garbage on its way', () => {
  player.pendingGarbage = [
    { lines: 2, at: now },
    { lines: 4, at: now },
  ]
  finishLock(player, 3)
  // Otherwise the second lock would be a combo of two and cancel two rows instead of one.
  player.combo = -1
  finishLock(player, 2)
  expect(pendingTotal(player)).toBe(3)
  expect(happens.attack).not.toHaveBeenCalled()
  expect(player.sent).toBe(0)
})

test('garbage waits 1.5 s, comes at the next lock and has one hole', () => {
  player.pendingGarbage = [
    { lines: 2, at: now },
    { lines: 1, at: now + 100 },
    { lines: 1, at: now + 200 },
  ]
  now += 1499
  finishLock(player, 0)
  expect(happens.buried).not.toHaveBeenCalled()
  // The entries are now 1600, 1500 and 1400 ms old: the first two bring three rows together and
  // the last keeps waiting.
  now += 101
  finishLock(player, 0)
  expect(happens.buried).toHaveBeenCalledTimes(1)
  expect(pendingTotal(player)).toBe(1)
  const rows = player.board.slice(17)
  expect(rows.every(row => row.filter(cell => cell === 8).length === 9)).toBe(true)
  expect(new Set(rows.map(row => row.indexOf(0))).size).toBe(1)
})

test('garbage ends the run only when it pushes a block over the top', () => {
  // Three rows are free above the stack. The first call fills them exactly, and since it changes
  // the board itself, one row more pushes a block out.
  const board = bottom(...Array(17).fill('X.........'))
  expect(addGarbage(board, 3, () => 0)).toBe(false)
  expect(addGarbage(board, 1, () => 0)).toBe(true)
  player.board = board
  player.pendingGarbage = [{ lines: 1, at: 0 }]
  finishLock(player, 0)
  expect(happens.toppedOut).toHaveBeenCalledTimes(1)
  expect(happens.settled).not.toHaveBeenCalled()
  expect(player.alive).toBe(false)
})

test('a run ends when the next piece has no room, also after a hold', () => {
  for (let n = 0; n < 12 && player.alive; n++) hardDrop(player)
  expect(happens.toppedOut).toHaveBeenCalledTimes(1)

  resetPlayer(player)
  // Row 1 is filled from column 3 to 6, and every shape has a cell there when it comes in, so
  // whichever piece the hold brings overlaps.
  player.board = bottom(...Array(19).fill('...XXXX...'))
  fall('I', { x: 0, y: 0, rot: 0 })
  tryHold(player)
  expect(happens.toppedOut).toHaveBeenCalledTimes(2)
})

test('a board travels as 200 digits; nothing else is taken', () => {
  const board = bottom('XXXXXXXXXX', 'X.X.X.X.X.')
  addGarbage(board, 2, () => 0.5)
  const text = encodeBoard(board)
  expect(decodeBoard(text)).toEqual(board)
  // One digit short, one too many, a digit above the 8 of garbage, a trailing line break, and
  // values that aren't strings, even an array that would turn into the right one.
  for (const wrong of [text.slice(1), `${text}0`, text.replace('1', '9'), `${text}\n`, null, [text], 5])
    expect(decodeBoard(wrong)).toBeNull()
})
