/*
 * Looks up the scenery of a theme and passes the call on to it, so that callers need only a
 * theme's key. A scenery without a moving part draws nothing in `drawMoving`.
 */
import type { Surface } from '../../kit/paint.ts'
import type { ThemeKey } from '../themes.ts'
import { balls, desert, kangaroo, snake } from './land.ts'
import { birds, rabbit } from './meadow.ts'
import { players, ufo } from './night.ts'
import type { Place, Scenery } from './place.ts'
import { fish, ocean } from './water.ts'

/**
 * A full record: a new theme key without an entry here doesn't compile.
 */
const PLACES: Record<ThemeKey, Scenery> = {
  birds,
  fish,
  ufo,
  balls,
  ocean,
  desert,
  snake,
  rabbit,
  kangaroo,
  players,
}

/** The page's theme, which can change while it is open. */
export const isDark = () => document.documentElement.classList.contains('dark')

export const drawBG = (surface: Surface, theme: ThemeKey, place: Place) => PLACES[theme].still(surface, place)
export const drawMoving = (surface: Surface, theme: ThemeKey, place: Place, clock: number) =>
  PLACES[theme].moving?.(surface, place, clock)
