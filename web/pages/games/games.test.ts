/*
 * Checks the small helpers behind the games page, then how a player's card loads the record
 * between two people, with failures and a late answer.
 */
import { expect, it, test } from 'vitest'
import { gamesCatalog } from '#web/games/catalog/catalog.ts'
import { gameTileTag } from './games.ts'
import { closeLbPlayer, openLbPlayer, player } from './leaderboard/player.ts'
import { weeklyReset } from './leaderboard/weekly-reset.ts'
import { filterGames, visibleChips } from './shelf/categories.ts'
import { late, openPage, refusal, settle } from './test-page.ts'

test.each([
  ['2026-03-08T23:00Z', 'resets in 1h 0m'],
  ['2026-03-09T00:30Z', 'resets in 6d 23h'],
  ['2026-03-09T00:00Z', 'resets in 7d 0h'],
])('at %s the board %s', (time, text) => {
  // Sunday 23:00 leaves one hour. Monday 00:30 leaves 6 days and 23.5 hours, rounded down. Exactly
  // at the reset a full week is left, not zero.
  expect(weeklyReset(Date.parse(time))).toBe(text)
})

test.each([
  [{ durationMin: 0.5, mode: 'solo' }, '<1 minute · solo'],
  [{ durationMin: 1, mode: '1v1' }, '1 minute · 1v1'],
  [{ durationMin: 5 }, '5 minutes'],
  [{ mode: 'group' }, 'group'],
  [{}, ''],
] as const)('a game of %j is "%s"', (game, tag) => {
  expect(gameTileTag(game)).toBe(tag)
})

test('games are found by kind and name', () => {
  const found = (chip: string, text = '') => filterGames(gamesCatalog.all(), chip, text).map(({ id }) => id)
  expect(found('quick')).toEqual(['tap-duel', 'tap-race', 'mirror-match', 'air-hockey'])
  // The text is trimmed and compared in lower case, and a match in name, label or id is enough.
  expect([found('Strategy'), found('all', ' RIDUV ')]).toEqual([['artillery'], ['snake']])
  expect([found('all', 'SNAKE'), found('all', 'Busy L')]).toEqual([['snake'], ['busy-lanes']])
  // A chip is shown only if some game belongs to its category.
  expect(visibleChips(gamesCatalog.all()).map(({ id }) => id)).not.toContain('Quiz')
})

// `wins` and `losses` are taken over as the two sides' wins. A 404 means no games yet, hence
// zeros; after another failure the record is unknown, hence null.
it.each([
  [
    { wins: 3, losses: 1 },
    { your_wins: 3, their_wins: 1, streak: 0 },
  ],
  [refusal(404), { your_wins: 0, their_wins: 0, streak: 0 }],
  [refusal(500), null],
])('shows how two have played: %#', async (answer, record) => {
  const { answers } = openPage({ '/7': answer })
  const row = { user_id: 7, name: 'Ben', rank: 2, is_me: false } as never
  await openLbPlayer(row)
  expect(player).toMatchObject({ lbSheetPlayer: row, lbH2H: record, lbH2hLoading: false })
  // An answer about somebody else.
  const other = late()
  answers['/8'] = other.reply
  // Not awaited: this answer is held back until the card shows row 7 again, and its 9 wins must
  // not appear there.
  void openLbPlayer({ user_id: 8 } as never)
  await openLbPlayer(row)
  other.give({ your_wins: 9 })
  await settle()
  expect(player.lbH2H).toEqual(record)
  closeLbPlayer()
})
