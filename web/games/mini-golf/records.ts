const read = (key: string): number => {
  try {
    return Math.max(0, Number.parseInt(localStorage.getItem(key) ?? '', 10) || 0)
  } catch {
    return 0
  }
}
const write = (key: string, value: number) => {
  try {
    localStorage.setItem(key, String(value))
  } catch {}
}

/** Holes in one that were ever made on this device. */
export const readAces = () => read('golfAces')
export const countAce = () => write('golfAces', readAces() + 1)

/** The fewest strokes of a whole round; 0 before the first one. */
export const readBest = () => read('golfBest18')
/** Keeps a total that is better than all before; tells whether it was. */
export function offerBest(total: number): boolean {
  const best = readBest()
  if (best && total >= best) return false
  write('golfBest18', total)
  return true
}
