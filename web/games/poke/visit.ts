import { type Animal, STARTERS } from './animals.ts'
import type { ShopItem } from './shop-list.ts'
import type { Zone } from './terrain.ts'

/** Everything that a player has reached. It is forgotten with the page. */
export interface Visit {
  level: number
  levelPokes: number
  pokedTotal: number
  coins: number
  /** Catches by emoji. */
  captured: Map<string, number>
  owned: Record<Zone, Set<string>>
}

const startersOf = (zone: Zone) =>
  new Set(STARTERS.filter(animal => animal.zone === zone).map(({ emoji }) => emoji))

export const newVisit = (): Visit => ({
  level: 1,
  levelPokes: 0,
  pokedTotal: 0,
  coins: 0,
  captured: new Map(),
  owned: { grass: startersOf('grass'), tree: startersOf('tree'), sky: startersOf('sky') },
})

export const pokesForLevel = (level: number) => 10 * level
export const coinRewardForLevel = (level: number) => Math.round(50 * 1.3 ** (level - 1))
/** How many animals should be out at a time. */
export const populationAt = (level: number) => Math.min(6 + Math.floor(level / 3), 12)

/** Counts a catch. Returns the coins that it earned, when it finished a level. */
export function onPoke(visit: Visit, emoji: string): number {
  visit.captured.set(emoji, (visit.captured.get(emoji) ?? 0) + 1)
  visit.pokedTotal++
  visit.levelPokes++
  if (visit.levelPokes < pokesForLevel(visit.level)) return 0
  const reward = coinRewardForLevel(visit.level)
  visit.coins += reward
  visit.level++
  visit.levelPokes = 0
  return reward
}

export const isOwned = ({ owned }: Visit, { zone, emoji }: Animal) => owned[zone].has(emoji)

/** False, and nothing happens, when the coins don't suffice or the animal is there already. */
export function buyAnimal(visit: Visit, item: ShopItem): boolean {
  if (visit.coins < item.price || isOwned(visit, item)) return false
  visit.coins -= item.price
  visit.owned[item.zone].add(item.emoji)
  return true
}
