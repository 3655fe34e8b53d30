/*
 * Checks how games are ranked and how challenges and win rates are read, by plain calls with small
 * inputs: nothing is stubbed and no test leaves state for the next.
 */
import { expect, test } from 'vitest'
import type { GameId, GameInviteRow } from '../records/games.ts'
import { receivedRow, sentRow } from './challenge-rows.ts'
import { pick, preferredDuel } from './curation.ts'
import { popularIds } from './popularity.ts'
import { gameTable } from './table.ts'
import { winPercent } from './win-rate.ts'

const played = (plays: Partial<Record<GameId, number>>) =>
  Object.entries(plays).map(([game, count]) => ({ game: game as GameId, plays: count }))

// One person searching weighs as much as 10,000 plays, so air-hockey beats the 9999 plays of
// tap-duel. On a tie the duel that stands first in `DUELS_CURATION` stays: tap-duel when all are
// at 0, lines before mirror-match at 2 each.
test.each([
  [{}, {}, 'tap-duel'],
  [{ 'air-hockey': 1 }, { 'tap-duel': 9999 }, 'air-hockey'],
  [{}, { lines: 2, 'mirror-match': 2 }, 'lines'],
])('with %j searching and %j playing, a duel is likeliest in %s', (searching, plays, game) => {
  const count = (id: GameId) => (searching as Partial<Record<GameId, number>>)[id] ?? 0
  expect(preferredDuel(gameTable, count, played(plays))).toBe(game)
})

test('games that nobody plays keep their order and are not popular', () => {
  // Racer and snake tie at 3 and stay in the order in which they are passed to `pick`; add-up,
  // without a count, and lines, with 0, tie as well.
  const plays = played({ snake: 3, racer: 3, lines: 0 })
  const ids = pick(['add-up', 'racer', 'lines', 'snake'], gameTable, plays).map(({ id }) => id)
  expect(ids).toEqual(['racer', 'snake', 'add-up', 'lines'])
  expect(popularIds(gameTable, plays)).toEqual(['racer', 'snake'])
})

test('a challenge is read by whichever names it has', () => {
  const row = (fields: object) => ({ id: 1, status: 'pending', ...fields }) as GameInviteRow
  // An empty `from` counts as missing, so the next name is tried.
  expect(receivedRow(row({ from: '', sender_name: 'Ben', game_name: 'lines' }))).toMatchObject({
    name: 'Ben',
    gameId: 'lines',
    gameLabel: 'lines',
  })
  expect(receivedRow(row({}))).toMatchObject({ name: 'Someone', gameId: 'tap-duel', gameLabel: 'Game' })
  expect(sentRow(row({ opponent_name: 'Cleo', is_my_turn: 1 }))).toMatchObject({
    opponentName: 'Cleo',
    isMyTurn: true,
  })
})

// 0.4 and 1 are taken as fractions, 62.5 as a percentage that is then rounded up.
test.each([
  [0.4, 40],
  [1, 100],
  [62.5, 63],
  [undefined, 0],
])('a win rate of %s is %s %%', (rate, percent) => {
  expect(winPercent(rate)).toBe(percent)
})
