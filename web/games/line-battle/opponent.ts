import { wholeNum } from '../kit/numbers.ts'

/** The quickest players clear forty rows in a little more than twelve seconds. */
const ROW_MS = 300
/** So many rows can lie ready and go one after the other, without a pause. */
const MOST_AT_ONCE = 20
/** Garbage that one row can bring, and one lock. */
const PER_ROW = 3
const PER_LOCK = 8

/**
 * What the opponent's page says of its run, as far as the game allows it in that time: lines have to be cleared, and
 * garbage has to be earned with lines. A count that an earlier run left behind is only shown.
 */
export function opponent(now: () => number) {
  let lines = 0
  let earned = 0
  let taken = 0
  let ready = 0
  let at = now()
  let known = false

  return {
    get lines() {
      return lines
    },
    /** The line count comes after every lock, behind the attack of that lock. */
    report(count: unknown) {
      const next = wholeNum(count, 0, 9999)
      ready = Math.min(MOST_AT_ONCE, ready + (now() - at) / ROW_MS)
      at = now()
      const cleared = known ? Math.max(0, Math.min(next - lines, Math.floor(ready))) : 0
      ready -= cleared
      earned += cleared * PER_ROW
      lines = next
      known = true
    },
    /** Garbage rows to take in for an attack. */
    attack(rows: unknown): number {
      const believed = Math.min(wholeNum(rows, 0, PER_LOCK), PER_LOCK + earned - taken)
      taken += believed
      return believed
    },
  }
}
