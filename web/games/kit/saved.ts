/** A personal best in local storage. Missing, unreadable and negative ones read as 0. */
export function savedBest(key: string) {
  const read = () => {
    try {
      return Math.max(0, Number.parseFloat(localStorage.getItem(key) ?? '') || 0)
    } catch {
      return 0
    }
  }
  return {
    read,
    /** Keeps the score when it is higher; tells whether it was. */
    offer(score: number): boolean {
      if (!(score > read())) return false
      try {
        localStorage.setItem(key, String(score))
      } catch {}
      return true
    },
  }
}
