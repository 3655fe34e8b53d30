import type { Talk } from './talk.ts'

/** Milliseconds after which the backend's answer to a call that was given up won't come any more. */
const NAMED_WITHIN = 15_000

/**
 * Placed calls that the backend has yet to name, in the order in which it was asked. One that the person has given up
 * stays here: it must be ended as soon as it has an id, or it would ring at somebody for nobody.
 */
export class UnnamedCalls {
  private waiting: { talk: Talk; askedAt: number }[] = []

  add(talk: Talk): void {
    this.waiting.push({ talk, askedAt: Date.now() })
  }
  /** The one that the backend speaks of now. */
  take(): Talk | undefined {
    this.waiting = this.waiting.filter(
      ({ talk, askedAt }) => talk.isOn || Date.now() - askedAt < NAMED_WITHIN,
    )
    return this.waiting.shift()?.talk
  }
  /** No answer will come any more. True when somebody still waits for one. */
  drop(): boolean {
    return this.waiting.splice(0).some(({ talk }) => talk.isOn)
  }
}
