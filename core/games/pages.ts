import type { GameId } from '#core/records/games.ts'

/** The folder of each game's page under `/games/`. */
export const gameFolders: Readonly<Record<GameId, string>> = {
  'add-up': 'add-up',
  'sling-arrow': 'sling-arrow',
  'busy-lanes': 'busy-lanes',
  'pellet-maze': 'pellet-maze',
  'duck-shoot': 'duck-shoot',
  'tap-duel': 'tap-duel',
  'tap-race': 'tap-race',
  zereviz: 'zereviz',
  whodunit: 'whodunit',
  'mirror-match': 'mirror-match',
  'fruit-slash': 'fruit-slash',
  racer: 'racer',
  lines: 'line-battle',
  'mini-golf': 'mini-golf',
  snake: 'snake-arena',
  'air-hockey': 'air-hockey',
  artillery: 'artillery-duel',
  radevado: 'radevado',
}

export const isGameId = (id: unknown): id is GameId =>
  typeof id === 'string' && Object.hasOwn(gameFolders, id)

/** Address of a game's page; nothing for an id that is no game's. */
export const gamePage = (id: unknown): string | undefined =>
  isGameId(id) ? `/games/${gameFolders[id]}/` : undefined
