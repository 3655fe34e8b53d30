import { ref } from 'vue'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../native/haptics.ts'
import { sameSession } from '../session/same-session.ts'
import { friendlyError } from '../session/useApi.ts'

/** What a sheet asks of the backend: one request at a time, whose outcome is felt, and told when it failed. */
export function useRequest(failure: string) {
  const isBusy = ref(false)

  /** True when the backend has done it. */
  async function run(send: () => Promise<unknown>): Promise<boolean> {
    if (isBusy.value) return false
    isBusy.value = true
    const isSame = sameSession()
    const { notification } = useHaptics()
    try {
      await send()
      void notification('success')
      return isSame()
    } catch (error) {
      // Whoever is led to the sign-in hears the reason there.
      if (isSame()) {
        void notification('error')
        useToast().show(friendlyError(error, failure), 'error')
      }
      return false
    } finally {
      isBusy.value = false
    }
  }
  return { isBusy, run }
}
