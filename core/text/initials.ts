/** What stands in for a missing photo: of one word its first two letters, else those of the first and the last word. */
export function initials(name: string): string {
  // By whole characters: half of an emoji would show as a box.
  const [first = [], ...more] = name
    .trim()
    .split(/\s+/)
    .map(word => [...word])
  const last = more.at(-1)
  return (last ? [first[0], last[0]] : first.slice(0, 2)).join('').toUpperCase()
}
