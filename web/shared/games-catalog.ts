/*
 * Puts the imported games catalogue on the window for code without imports.
 */
import { gamesCatalog } from '#web/lib/games-catalog/catalog.ts'

window.GamesCatalog = gamesCatalog
