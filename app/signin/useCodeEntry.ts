import { readonly, ref } from 'vue'
import { useLater } from '#ui/useLater.ts'
import { useHaptics } from '../native/haptics.ts'
import type { Attempt } from './useAttempt.ts'

export const CODE_LENGTH = 6

/**
 * A code that was sent to somebody, from its digits to the answer. The button, the Enter key and the last digit may all
 * ask for the check: one runs at a time. `check` says what is wrong with the code; nothing when it is right.
 */
export function useCodeEntry(attempt: Attempt, check: (code: string) => Promise<string | undefined>) {
  const { tap } = useHaptics()
  const later = useLater()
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
      const fault = await check(typed)
      if (fault) refuse(fault)
    } finally {
      verifying.value = false
    }
  }

  function refuse(text: string) {
    attempt.showError(text)
    refused.value = true
    later(() => {
      refused.value = false
    }, 700)
  }

  return { code, verifying: readonly(verifying), refused: readonly(refused), verify, refuse }
}
