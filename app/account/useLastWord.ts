import { onScopeDispose, type Ref, ref, watch } from 'vue'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../native/haptics.ts'
import { useNetwork } from '../native/network.ts'
import { sameSession } from '../session/same-session.ts'

/** True as soon as there is a network, false if `signal` comes first. */
const networkBefore = (signal: AbortSignal) =>
  new Promise<boolean>(resolve => {
    if (useNetwork().online.value) return resolve(true)
    window.addEventListener('lu:network-online', () => resolve(true), { once: true, signal })
    signal.addEventListener('abort', () => resolve(false), { once: true })
  })

/**
 * For what can't be taken back. Without a network it waits, and closing its sheet calls it off. Once the request has
 * left the phone, the backend may have acted on it: the sheet stays until the answer.
 */
export function useLastWord(open: Ref<boolean>) {
  const isWaiting = ref(false)
  const isSent = ref(false)
  let waiting: AbortController | undefined

  const callOff = () => waiting?.abort()
  watch(open, isOpen => isOpen || callOff())
  onScopeDispose(callOff)

  /** `failed` has the words for a refusal. */
  async function run(send: () => Promise<unknown>, failed: (error: unknown) => string): Promise<void> {
    if (isWaiting.value || isSent.value) return
    waiting = new AbortController()
    isWaiting.value = true
    const isMeant = await networkBefore(waiting.signal)
    isWaiting.value = false
    if (!isMeant) return
    isSent.value = true
    const isSame = sameSession()
    try {
      await send()
    } catch (error) {
      // Whoever is led to the sign-in hears the reason there.
      if (!isSame()) return
      void useHaptics().notification('error')
      useToast().show(failed(error), 'error')
    } finally {
      isSent.value = false
    }
  }
  return { isWaiting, isSent, callOff, run }
}
