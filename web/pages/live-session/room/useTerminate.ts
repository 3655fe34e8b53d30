/*
 * Ends a session on an administrator's behalf once they have confirmed it, and reports success or
 * failure in a toast. `isSending` covers only the request, not the time the question is open.
 */
import { ref } from 'vue'
import { unclearOr } from '#core/errors/unclear.ts'
import { terminateSession } from '#core/live/api.ts'
import type { LiveSessionId } from '#core/records/live.ts'
import { useToast } from '#ui/useToast.ts'
import { askFirst } from '#web/modal/ask-first.ts'

/** For administrators. The page closes by what the backend then tells everybody in the room. */
export function useTerminate(id: LiveSessionId) {
  const { show } = useToast()
  const isSending = ref(false)

  async function terminate() {
    if (!(await askFirst('Terminate this session as admin?', undefined, { confirmText: 'Terminate' }))) return
    isSending.value = true
    try {
      await terminateSession(id)
      show('Session terminated.', 'success')
    } catch (error) {
      show(unclearOr(error, 'Could not terminate session.'), 'error')
    }
    // Reached after a failure too, because the catch keeps the error from leaving `terminate`.
    isSending.value = false
  }
  return { isSending, terminate }
}
