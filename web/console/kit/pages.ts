interface Manner {
  /** How many are named on either side of the page that shows. */
  near: number
  /** How many are named at the beginning and at the end. */
  ends: number
  /** Stands for those between. */
  gap?: string
}

/** The pages of a long list that can be chosen. Up to seven are all there. */
export function visiblePages(count: number, page: number, { near, ends, gap = '…' }: Manner) {
  const all = Array.from({ length: count }, (_, i) => i + 1)
  if (count <= 7) return all
  const named = all.filter(n => n <= ends || n > count - ends || Math.abs(n - page) <= near)
  return named.flatMap((n, i): (number | string)[] => (i && named[i - 1] !== n - 1 ? [gap, n] : [n]))
}
