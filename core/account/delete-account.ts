import { isUnclear } from '../errors/unclear.ts'

/**
 * Deletes the own account. Its sessions end with it: once an answer got lost, a session that is over says that it was done.
 * `isOver` asks for anything that needs one.
 */
export function deletionOf(send: (password: string) => Promise<unknown>, isOver: () => Promise<boolean>) {
  let isAnswerMissing = false
  return async (password: string) => {
    try {
      await send(password)
    } catch (failure) {
      isAnswerMissing ||= isUnclear(failure)
      if (!isAnswerMissing || !(await isOver().catch(() => false))) throw failure
    }
  }
}
