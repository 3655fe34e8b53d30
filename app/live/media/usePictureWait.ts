import { readonly, ref, watch } from 'vue'

/** Milliseconds for which a picture may take to come. */
const PATIENCE = 12_000

/** Whether a picture that should be there has failed to come. `isExpected` names what is waited for, if anything. */
export function usePictureWait(isExpected: () => unknown, hasPicture: () => boolean) {
  const isMissing = ref(false)
  watch(
    [isExpected, hasPicture],
    ([expected, has], _before, onCleanup) => {
      isMissing.value = false
      if (!expected || has) return
      const waiting = setTimeout(() => {
        isMissing.value = true
      }, PATIENCE)
      onCleanup(() => clearTimeout(waiting))
    },
    { immediate: true },
  )
  return readonly(isMissing)
}
