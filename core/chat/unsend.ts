import { isUnclear } from '../errors/unclear.ts'
import type { ApiErrorShape } from '../globals/session.ts'

const isGone = (error: unknown) => (error as ApiErrorShape).status === 404

/** Has a message deleted. After a lost answer the service is asked once more: it knows whether the message is gone. */
export async function unsend(ask: () => Promise<unknown>): Promise<void> {
  try {
    await ask()
  } catch (error) {
    if (isGone(error)) return
    if (!isUnclear(error)) throw error
    await ask().catch(again => {
      if (!isGone(again)) throw error
    })
  }
}
