import type { GameCatalogEntry } from '#core/globals/games.ts'

/** Minutes. */
const QUICK = 2

interface Category {
  id: string
  label: string
  keeps: (game: GameCatalogEntry) => boolean
}
const category = (id: string): Category => ({ id, label: id, keeps: game => game.category === id })

export const CATALOG_CHIP_DEFS: readonly Category[] = [
  {
    id: 'quick',
    label: 'Quick hits (2 minutes or less)',
    keeps: ({ durationMin }) => durationMin <= QUICK,
  },
  ...[
    'Head-to-head',
    'Arcade',
    'Strategy',
    'Action',
    'Puzzle',
    'Social',
    'Racing',
    'Casual',
    'Shooter',
    'Quiz',
  ].map(category),
]

/** Those that any of the games belongs to. */
export const visibleChips = (games: readonly GameCatalogEntry[]) => [
  { id: 'all', label: 'All' },
  ...CATALOG_CHIP_DEFS.filter(({ keeps }) => games.some(keeps)),
]

/** `chip`: a category's id, or `all`. */
export function filterGames(games: readonly GameCatalogEntry[], chip: string, text: string) {
  const keeps = CATALOG_CHIP_DEFS.find(({ id }) => id === chip)?.keeps ?? (() => true)
  const wanted = text.trim().toLowerCase()
  // Many remember what a game is about (its id says it: "snake") rather than its name.
  const isNamed = ({ name, label, id }: GameCatalogEntry) =>
    [name, label, id].some(word => word.toLowerCase().includes(wanted))
  return games.filter(game => keeps(game) && isNamed(game))
}
