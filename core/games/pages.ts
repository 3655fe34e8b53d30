import type { GameId } from '#core/records/games.ts'

interface GamePage {
  /** Under `/games/`. */
  folder: string
  /** The site's scripts know the page as `games-` and its folder. */
  hasName: boolean
}

/** Where each game's page lies. */
export const gamePages: Readonly<Record<GameId, GamePage>> = {
  'add-up': { folder: 'add-up', hasName: true },
  'sling-arrow': { folder: 'sling-arrow', hasName: true },
  'busy-lanes': { folder: 'busy-lanes', hasName: true },
  'pellet-maze': { folder: 'pellet-maze', hasName: true },
  'duck-shoot': { folder: 'duck-shoot', hasName: true },
  'tap-duel': { folder: 'tap-duel', hasName: true },
  'tap-race': { folder: 'tap-race', hasName: true },
  zereviz: { folder: 'zereviz', hasName: true },
  whodunit: { folder: 'whodunit', hasName: true },
  'mirror-match': { folder: 'mirror-match', hasName: true },
  'fruit-slash': { folder: 'fruit-slash', hasName: true },
  racer: { folder: 'racer', hasName: true },
  lines: { folder: 'line-battle', hasName: true },
  'mini-golf': { folder: 'mini-golf', hasName: true },
  snake: { folder: 'snake-arena', hasName: true },
  'air-hockey': { folder: 'air-hockey', hasName: true },
  artillery: { folder: 'artillery-duel', hasName: true },
  radevado: { folder: 'radevado', hasName: false },
}

export const isGameId = (id: unknown): id is GameId => typeof id === 'string' && Object.hasOwn(gamePages, id)

/** Address of a game's page; nothing for an id that is no game's. */
export const gamePage = (id: unknown): string | undefined =>
  isGameId(id) ? `/games/${gamePages[id].folder}/` : undefined
