/**
 * Tells the milliseconds since it was made. The time counts in which a phone sleeps; a clock that is set back takes
 * nothing away, or a pause of a minute could last a day.
 */
export function stopwatch(): () => number {
  let last = Date.now()
  let passed = 0
  return () => {
    const now = Date.now()
    passed += Math.max(0, now - last)
    last = now
    return passed
  }
}
