/**
 * Shuffles lists and picks items by a replaceable source of numbers, which must lie from 0 to
 * below 1.
 */
export type Random = () => number

/** Shuffles a list in place. */
export function shuffleArr<Item>(list: Item[], random: Random = Math.random): Item[] {
  for (let last = list.length - 1; last > 0; last--) {
    const other = Math.floor(random() * (last + 1))
    ;[list[last], list[other]] = [list[other]!, list[last]!]
  }
  return list
}

/**
 * For lists with at least one item; an empty one gives undefined.
 */
export const pick = <Item>(list: readonly Item[], random: Random = Math.random): Item =>
  list[Math.floor(random() * list.length)]!
