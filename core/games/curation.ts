import type { GameId, GamePopularity } from '../records/games.ts'
import { byPlays, playsOf } from './popularity.ts'

/** Duels that are put forward, with what they are about. */
export const DUELS_CURATION: readonly (readonly [id: GameId, detail: string])[] = [
  ['tap-duel', 'Reflex race · 30 seconds'],
  ['air-hockey', 'First to 7 wins'],
  ['lines', 'Combo & counter · 1v1'],
  ['mirror-match', 'Copy the pattern'],
]
/** Games to play alone. */
export const SOLO_CURATION: readonly GameId[] = [
  'add-up',
  'pellet-maze',
  'busy-lanes',
  'fruit-slash',
  'snake',
  'radevado',
  'mini-golf',
  'racer',
  'duck-shoot',
]

/** How much more somebody who searches for a game counts than somebody who has played it this week. */
const SEARCHER = 10_000

/** Those of the chosen games that there are, most played first. */
export function pick<Game extends { id: GameId }>(
  ids: readonly GameId[],
  games: readonly Game[],
  popular: readonly GamePopularity[],
): Game[] {
  const found = ids.flatMap(id => games.find(game => game.id === id) ?? [])
  return byPlays(found, popular)
}

/** The duel in which an opponent is likeliest to be found; of several, the one that is put forward first. */
export function preferredDuel(
  games: readonly { id: GameId }[],
  searching: (id: GameId) => number,
  popular: readonly GamePopularity[],
): GameId | null {
  const chance = (id: GameId) => searching(id) * SEARCHER + playsOf(popular, id)
  const ids = DUELS_CURATION.map(([id]) => id).filter(id => games.some(game => game.id === id))
  return ids.length ? ids.reduce((best, id) => (chance(id) > chance(best) ? id : best)) : null
}
