/*
 * Holds the rules of the board, the bot, the ranking, the swipes and the cake's layers to worked
 * cases. Boards are written as rows of text: `board` turns them into cells with fresh ids, and
 * `read` turns cells back, so that a move can be compared as text. `someone` puts such a board
 * before a player in place of the random one.
 */
import { expect, test } from 'vitest'
import { mulberry32 } from '../kit/random.ts'
import { type Cells, maxTile, movesAvailable, nextId, slide } from './board.ts'
import { botPickMove, evaluate } from './bot.ts'
import { layersOf } from './cake.ts'
import { readSwipe } from './controls.ts'
import { applyMove, type Player, ranked, spawnPlayer } from './players.ts'

/** A board from rows like `2 2 . 4`. */
const board = (...rows: string[]): Cells =>
  Array.from({ length: 4 }, (_, y) =>
    (rows[y] ?? '. . . .').split(' ').map(cell => (cell === '.' ? null : { value: +cell, id: nextId() })),
  )
const read = (cells: Cells) => cells.map(row => row.map(tile => tile?.value ?? '.').join(' '))
const someone = (name: string, cells?: Cells, random?: () => number): Player => {
  const player = spawnPlayer({ name } as never, random)
  if (cells) player.state.cells = cells
  return player
}

// Take `4 4 8 .` to the left: the fours make an 8 at the wall, the old 8 slides up to it and
// stops, because `mergedThisTurn` bars a second merge. That gives 8 points; without the bar it
// would be 8 + 16 = 24.
test.each([
  ['left', '2 2 2 2', '4 4 . .', 8, 4],
  ['left', '2 2 4 4', '4 8 . .', 12, 8],
  ['left', '4 4 8 .', '8 8 . .', 8, 8],
  ['left', '4 2 2 .', '4 4 . .', 4, 4],
  ['right', '2 2 2 .', '. . 2 4', 4, 4],
  ['right', '1024 . . 1024', '. . . 2048', 2048, 2048],
])('%s: %s becomes %s', (move, before, after, scoreDelta, newMax) => {
  const cells = board(before)
  expect(slide(cells, move)).toEqual({ moved: true, scoreDelta, newMax })
  expect(read(cells)[0]).toBe(after)
  // The same along a column.
  const upright = board(...before.split(' ').map(value => `${value} . . .`))
  slide(upright, move === 'left' ? 'up' : 'down')
  expect(upright.map(row => row[0]?.value ?? '.').join(' ')).toBe(after)
})

test('a tile that only moves stays the same one, and a move without effect changes nothing', () => {
  const cells = board('. 2 . 4')
  const [, two, , four] = cells[0]!
  slide(cells, 'left')
  // `toEqual` compares contents, yet the ids differ from tile to tile, so this does tell the same
  // tiles from new ones.
  expect(cells[0]!.slice(0, 2)).toEqual([two, four])
  // Copied after the first slide, as even a move without effect sets `mergedThisTurn` to false on
  // the tiles.
  const before = structuredClone(cells)
  expect([slide(cells, 'left').moved, slide(cells, 'up').moved, slide(cells, 'constructor').moved]).toEqual([
    ...[false, false, false],
  ])
  expect(cells).toEqual(before)
})

test('a full board is over unless neighbours are equal; corners don’t touch', () => {
  const rows = ['2 4 2 4', '4 2 4 2', '2 4 2 4']
  expect(movesAvailable(board(...rows, '4 2 4 2'))).toBe(false)
  expect(movesAvailable(board(...rows, '4 2 4 4'))).toBe(true)
  expect(movesAvailable(board(...rows, '4 2 4 .'))).toBe(true)
})

test('the bot sees one move ahead', () => {
  const lone = board('. . . .', '. 2 . .')
  const after = (cells: Cells, move: string) => {
    const copy = structuredClone(cells)
    const { scoreDelta } = slide(copy, move)
    return evaluate(copy) + scoreDelta / 2
  }
  // Left: 15 empty cells give 450, a falling chain 35 and the largest tile 8, so 493. Down puts
  // the 2 after an empty cell of the chain, which costs 5. Left and up are worth the same, and
  // left comes first in `MOVES`.
  expect(['down', 'left', 'right', 'up'].map(move => after(lone, move))).toEqual([488, 493, 488, 493])
  expect(botPickMove(lone)).toBe('left')
  const pair = board('. . . .', '. . . .', '. . . .', '2 2 . .')
  // Left merges into the corner: 450 + 500 + 35 + 16 and half of 4 points make 1003. Down is left
  // out because it moves nothing.
  expect(['left', 'right', 'up'].map(move => after(pair, move))).toEqual([1003, 998, 983])
  expect(botPickMove(pair)).toBe('left')
  expect(botPickMove(board('2 4 2 4', '4 2 4 2', '2 4 2 4', '4 2 4 2'))).toBeNull()
})

test('a whole run: every point is a tile that was made, and the end is the end', () => {
  const random = mulberry32(7)
  const player = someone('BOT 1', undefined, random)
  const total = () => player.state.cells.flat().reduce((sum, tile) => sum + (tile?.value ?? 0), 0)
  let points = 0
  for (let move = botPickMove(player.state.cells); move; move = botPickMove(player.state.cells)) {
    const before = total()
    // The seed's run has to stay below 2048: a won board refuses moves, and `slid` would be null.
    const slid = applyMove(player, move, random)!
    points += slid.scoreDelta
    // Merging keeps the sum; only the new tile adds to it.
    expect([2, 4]).toContain(total() - before)
  }
  expect([player.score, player.alive, player.state.gameOver]).toEqual([points, false, true])
  expect(maxTile(player.state.cells)).toBeGreaterThanOrEqual(128)
  expect(applyMove(player, 'left')).toBeNull()
})

test('a won board takes no further move', () => {
  const player = someone('YOU', board('1024 1024 . .'))
  expect(applyMove(player, 'left')?.newMax).toBe(2048)
  // `alive` only says that a move is left on the board, so it stays true after this win.
  expect([player.state.won, player.alive, player.score]).toEqual([true, true, 2048])
  expect(applyMove(player, 'right')).toBeNull()
})

test('equal scores are ranked by the larger tile, then as the players stand', () => {
  const players = [
    ['YOU', 100, '8 . . .'],
    ['BOT 1', 100, '64 . . .'],
    ['BOT 2', 300, '2 . . .'],
    ['BOT 3', 100, '8 . . .'],
  ].map(([name, score, row]) => Object.assign(someone(String(name), board(String(row))), { score }))
  expect(ranked(players as Player[]).map(({ name }) => name)).toEqual(['BOT 2', 'BOT 1', 'YOU', 'BOT 3'])
})

test.each([
  [29, 0, null],
  [-31, 30, 'left'],
  [30, 29, 'right'],
  [40, 40, 'down'],
  [-40, -40, 'up'],
])('a finger that goes %i across and %i down means %s', (dx, dy, move) => {
  expect(readSwipe(dx, dy)).toBe(move)
})

test('the layers of a cake add up to the score, and are never too many to draw', () => {
  const total = (score: number) => layersOf(score).reduce((sum, value) => sum + value, 0)
  expect(layersOf(1320)).toEqual([1024, 256, 32, 8])
  // 3,932,156 makes many layers: 14 of 262,144, then one of each power of two from 131,072 down to
  // 4, 30 in all.
  expect([total(21_348), total(3_932_156), total(-4)]).toEqual([21_348, 3_932_156, 0])
  expect(layersOf(999_999_999).length).toBeLessThan(40)
})
