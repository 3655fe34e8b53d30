import { isUnclear } from '../errors/unclear.ts'
import { reviewOf } from './review.ts'

/** The answer to the last wish for another try got lost. */
let isUnanswered = false

/**
 * Clears a refused document away for another try. Few are allowed a day, so one whose answer got lost isn't asked for
 * twice: the review tells whether it was granted.
 */
export async function allowRetake(
  reset: () => Promise<unknown>,
  readStatus: () => Promise<{ status?: unknown } | null>,
): Promise<void> {
  async function isGranted() {
    const review = isUnanswered && (await readStatus().catch(() => null))
    return !!review && reviewOf(review.status) !== 'rejected'
  }
  if (!(await isGranted()))
    await reset().catch(async error => {
      isUnanswered = isUnclear(error)
      if (!(await isGranted())) throw error
    })
  isUnanswered = false
}
