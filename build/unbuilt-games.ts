import { existsSync } from 'node:fs'
import { gamePages } from '../core/games/pages.ts'

/** Games that have no page yet, by id: nobody is led to them. */
export const unbuiltGames = Object.entries(gamePages)
  .filter(([, { folder }]) => !existsSync(`web/games/${folder}/page.ts`))
  .map(([id]) => id)
