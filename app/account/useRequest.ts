import { ref } from 'vue'
import { failureText } from '#core/errors/unclear.ts'
import { unlessDone } from '#core/errors/unless-done.ts'
import { fetchOwnProfile } from '#core/profile/api.ts'
import type { OwnProfile } from '#core/records/profile.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../native/haptics.ts'
import { sameSession } from '../session/same-session.ts'

/** What a sheet asks of the backend: one request at a time, whose outcome is felt, and told when it failed. */
export function useRequest(failure: string) {
  const isBusy = ref(false)

  /** True when the backend has done it. The profile may tell so where its answer says nothing of that. */
  async function run(
    send: () => Promise<unknown>,
    isDone: (me: Partial<OwnProfile>) => boolean = () => false,
  ): Promise<boolean> {
    if (isBusy.value) return false
    isBusy.value = true
    const isSame = sameSession()
    const { notification } = useHaptics()
    try {
      await unlessDone(send, async () => isDone((await fetchOwnProfile()) ?? {}))
      void notification('success')
      return isSame()
    } catch (error) {
      // Whoever is led to the sign-in hears the reason there.
      if (isSame()) {
        void notification('error')
        useToast().show(failureText(error, failure), 'error')
      }
      return false
    } finally {
      isBusy.value = false
    }
  }
  return { isBusy, run }
}
