/*
 * Hands back a function that asks for confirmation first and ends the session only after that. A
 * toast tells how it went.
 */
import { unclearOr } from '#core/errors/unclear.ts'
import { terminateSession } from '#core/live/api.ts'
import type { LiveSessionId } from '#core/records/live.ts'
import { useToast } from '#ui/useToast.ts'
import { useDestructiveConfirm } from '../../native/confirm.ts'

/** For administrators. The room closes by what the server then tells everybody in it. */
export function useTerminate(id: LiveSessionId) {
  const { show } = useToast()
  let isSending = false

  async function terminate() {
    // Confirming again while a request is under way sends nothing; after a failure, another try is
    // possible.
    if (isSending) return
    isSending = true
    try {
      await terminateSession(id)
      show('Session terminated.', 'success')
    } catch (error) {
      show(unclearOr(error, 'Could not terminate session.'), 'error')
    } finally {
      isSending = false
    }
  }
  return () =>
    useDestructiveConfirm().showDestructive(
      { title: 'Terminate this session as admin?', destructive: 'Terminate' },
      terminate,
    )
}
