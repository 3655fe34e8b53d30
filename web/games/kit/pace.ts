/** Lets something happen at most once in `ms`: `if (due(now)) link.sendInput(…)`. The first time always passes. */
export function pace(ms: number) {
  let last = Number.NEGATIVE_INFINITY
  const due = (now = performance.now()) => {
    if (now - last < ms) return false
    last = now
    return true
  }
  due.reset = () => {
    last = Number.NEGATIVE_INFINITY
  }
  return due
}
