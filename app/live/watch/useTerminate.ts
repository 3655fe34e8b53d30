import { isUnclear, UNCLEAR } from '#core/errors/unclear.ts'
import type { LiveSessionId } from '#core/records/live.ts'
import { useToast } from '#ui/useToast.ts'
import { useDestructiveConfirm } from '../../native/confirm.ts'
import { terminateSession } from '../api.ts'

/** For administrators. The room closes by what the server then tells everybody in it. */
export function useTerminate(id: LiveSessionId) {
  const { show } = useToast()
  let isSending = false

  async function terminate() {
    if (isSending) return
    isSending = true
    try {
      await terminateSession(id)
      show('Session terminated.', 'success')
    } catch (error) {
      show(isUnclear(error) ? UNCLEAR : 'Could not terminate session.', 'error')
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
