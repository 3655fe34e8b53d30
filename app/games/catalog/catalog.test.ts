/*
 * Checks grouping, search and the line of facts against the real game table, so a change of the
 * table can fail here as well as a change of the code.
 */
import { expect, test } from 'vitest'
import { gameTable } from '#core/games/table.ts'
import type { GameCatalogEntry } from '#core/globals/games.ts'
import type { GameId } from '#core/records/games.ts'
import { factsOf, findGames, groupOf } from './game-groups.ts'

const games = gameTable.map(game => ({ ...game, iconSvg: '' }))
const ids = (found: GameCatalogEntry[]) => found.map(({ id }) => id)

test('every game has its group', () => {
  const count = (group: string) => games.filter(game => groupOf(game) === group).length
  // The counts follow the order of the names and add up to 18, the whole table: a new game has to
  // be counted here.
  expect(['Duels', 'Party', 'Strategy', 'Social'].map(count)).toEqual([6, 8, 2, 2])
  expect(ids(findGames(games, 'Strategy', ''))).toEqual(['add-up', 'artillery'])
})

test.each<[string, 'All' | 'Duels', GameId[]]>([
  ['  golf', 'All', ['mini-golf']],
  ['golf', 'Duels', []],
  // By the name on its box, and by the other one.
  ['VOZER', 'All', ['busy-lanes']],
  ['busy', 'All', ['busy-lanes']],
])('%j among %s', (text, group, found) => {
  // Golf among the duels finds nothing, since group and text must both fit.
  expect(ids(findGames(games, group, text))).toEqual(found)
})

test.each<[GameId, string]>([
  ['tap-race', '2 players · ~1 minute'],
  ['whodunit', 'Party · ~10 minutes'],
  ['add-up', 'Solo · 5-15 minutes'],
])('the facts of %s', (id, facts) => {
  expect(factsOf(games.find(game => game.id === id)!)).toBe(facts)
})
