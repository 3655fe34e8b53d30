import type { GameId, GamePopularity } from '../records/games.ts'

/** So many games are marked as popular. */
const POPULAR = 3

/** How many people have played it this week. */
export const playsOf = (popular: readonly GamePopularity[], id: GameId): number =>
  popular.find(({ game }) => game === id)?.plays ?? 0

/** Most played first. Games that are played as often as each other keep their order. */
export const byPlays = <Game extends { id: GameId }>(
  games: readonly Game[],
  popular: readonly GamePopularity[],
): Game[] => [...games].sort((a, b) => playsOf(popular, b.id) - playsOf(popular, a.id))

/** Ids of the most played games; none that nobody plays. */
export const popularIds = (games: readonly { id: GameId }[], popular: readonly GamePopularity[]): GameId[] =>
  byPlays(games, popular)
    .filter(({ id }) => playsOf(popular, id) > 0)
    .slice(0, POPULAR)
    .map(({ id }) => id)
