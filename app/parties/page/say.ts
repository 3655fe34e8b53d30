import { friendlyError } from '#core/errors/friendly-error.ts'
import { isUnclear, UNCLEAR } from '#core/errors/unclear.ts'
import type { ToastType } from '#core/globals/interface.ts'
import type { PartyId } from '#core/parties/api.ts'
import type { joining } from '#ui/parties/under-way.ts'
import { useToast } from '#ui/useToast.ts'
import { sameSession } from '../../session/same-session.ts'

/** Milliseconds for a line that asks for something to be done. */
const LONGER = 5000

/**
 * What is told of the outcome of things. They may end after their screen was left, but nobody who signs in later hears of
 * them.
 */
export function useSay() {
  const isSame = sameSession()

  /** Takes the place of what was said before. */
  function say(line: string, type: ToastType, duration?: number) {
    if (isSame()) useToast().showOnce(line, type, duration)
  }
  /** What may have worked is never told as failed. `words` finds a line for people in a refusal. */
  function sayFailed(
    error: unknown,
    otherwise: string,
    words: (error: unknown, otherwise: string) => string = friendlyError,
  ) {
    if (isUnclear(error)) say(UNCLEAR, 'warning', LONGER)
    else say(words(error, otherwise), 'error')
  }
  /** Does something about a party, unless the same is on its way already. */
  const act = (deed: typeof joining, id: PartyId, run: () => Promise<unknown>, ...failed: Failed) =>
    deed.run(id, () => run().catch(error => sayFailed(error, ...failed)))
  return { say, sayFailed, act }
}
type Failed = [otherwise: string, words?: (error: unknown, otherwise: string) => string]
