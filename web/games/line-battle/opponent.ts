import { wholeNum } from '../kit/numbers.ts'

/** The quickest players clear forty rows in a little more than twelve seconds. */
const ROW_MS = 300
/** Garbage that one row can bring, and one lock. */
const PER_ROW = 3
const PER_LOCK = 8

/**
 * What the opponent's page says of its run, as far as the game allows it: garbage has to be earned with lines, and what
 * comes at once is one lock's; more only as fast as rows can be cleared. A count that an earlier run left behind is only
 * shown.
 */
export function opponent(now: () => number) {
  let lines = 0
  let known = false
  let earned = PER_LOCK
  /** What can have been sent by now. */
  let due = PER_LOCK
  let at = now()

  return {
    get lines() {
      return lines
    },
    /** The line count comes after every lock, behind the attack of that lock. */
    report(count: unknown) {
      const next = wholeNum(count, 0, 9999)
      if (known) earned += PER_ROW * Math.max(0, next - lines)
      lines = next
      known = true
    },
    /** Garbage rows to take in for an attack. */
    attack(rows: unknown): number {
      due = Math.min(PER_LOCK, due + (PER_ROW * (now() - at)) / ROW_MS)
      at = now()
      const believed = Math.min(wholeNum(rows, 0, PER_LOCK), earned, Math.floor(due))
      earned -= believed
      due -= believed
      return believed
    },
  }
}
