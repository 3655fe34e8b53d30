import { readonly, ref } from 'vue'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useLater } from '#ui/useLater.ts'
import { useHaptics } from '../native/haptics.ts'
import { isRefusal, SignInError } from './request.ts'
import type { Attempt } from './useAttempt.ts'

export const CODE_LENGTH = 6

/**
 * A code that was sent to somebody, from its digits to the answer. The button, the Enter key and the last digit may all
 * ask for the check: one runs at a time. `check` throws what goes wrong, in words for the person.
 */
export function useCodeEntry(attempt: Attempt, check: (code: string) => Promise<unknown>) {
  const { tap } = useHaptics()
  const later = useLater()
  const isLeft = useIsLeft()
  const code = ref('')
  const verifying = ref(false)
  /** The boxes show that their code was wrong, and empty themselves. */
  const refused = ref(false)

  async function verify(typed = code.value) {
    if (typed.length < CODE_LENGTH || verifying.value || refused.value) return
    attempt.clearError()
    verifying.value = true
    void tap()
    try {
      await check(typed)
    } catch (error) {
      if (!(error instanceof SignInError)) throw error
      if (isLeft()) return
      attempt.showError(error.message)
      // Otherwise nobody has looked at the code: it stays for the next try.
      if (isRefusal(error)) clear()
    } finally {
      verifying.value = false
    }
  }

  function clear() {
    refused.value = true
    later(() => {
      refused.value = false
    }, 700)
  }

  return { code, verifying: readonly(verifying), refused: readonly(refused), verify }
}
