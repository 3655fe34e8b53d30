import { wholeNum } from '../kit/numbers.ts'
import { FREE_THEMES } from './themes.ts'

const KEY = 'sling3'

interface Save {
  coins: number
  /** In the order in which they were gained. Keys that this version doesn't know stay. */
  owned: string[]
  /** Best stars by level; a level without any was never won. */
  stars: Record<string, unknown>
}

const save: Save = { coins: 500, owned: [...FREE_THEMES], stars: {} }

/** Takes what is stored, as far as it can be used. Another tab may have earned or spent coins since. */
function readSave() {
  try {
    const stored = JSON.parse(localStorage.getItem(KEY) ?? 'null')
    if (Number.isFinite(stored?.coins)) save.coins = stored.coins
    if (Array.isArray(stored?.owned)) save.owned = [...new Set([...stored.owned, ...FREE_THEMES])]
    if (stored?.stars && typeof stored.stars === 'object') save.stars = { ...stored.stars }
  } catch {}
}
function writeSave() {
  try {
    localStorage.setItem(KEY, JSON.stringify(save))
  } catch {}
}

readSave()
export const coins = () => save.coins
export const isOwned = (theme: string) => save.owned.includes(theme)
export const starsOf = (level: number) => wholeNum(save.stars[level], 0, 3)

/** Keeps a won level's best stars. The first win earns the coins that are returned. */
export function winLevel(level: number, stars: number): number {
  readSave()
  const best = starsOf(level)
  const earned = best ? 0 : 10 + level
  save.coins += earned
  save.stars[level] = Math.max(best, stars)
  writeSave()
  return earned
}

/** False when the coins don't reach; nothing changes then. */
export function buyTheme(theme: string, price: number): boolean {
  readSave()
  if (!isOwned(theme)) {
    if (save.coins < price) return false
    save.coins -= price
    save.owned.push(theme)
    writeSave()
  }
  return true
}
