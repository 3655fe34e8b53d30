/*
 * Puts the catalog on `window` for code that doesn't import it.
 */
import { gamesCatalog } from './catalog.ts'

window.GamesCatalog = gamesCatalog
