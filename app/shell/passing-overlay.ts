import { readonly, ref, shallowReadonly, shallowRef } from 'vue'
import { afterPlay } from '#core/page/playing.ts'
import { atSessionEnd } from '#core/page/session-end.ts'

/** The store of an overlay that goes by itself after a while. What comes while it shows is lost. */
export function passingOverlay<Payload>(ms: number) {
  const isVisible = ref(false)
  const payload = shallowRef<Payload | null>(null)
  let timer: ReturnType<typeof setTimeout> | undefined

  function hide() {
    clearTimeout(timer)
    isVisible.value = false
    payload.value = null
  }
  function trigger(given: Payload) {
    if (isVisible.value) return
    payload.value = given
    isVisible.value = true
    timer = setTimeout(hide, ms)
  }
  atSessionEnd(hide)

  return {
    isVisible: readonly(isVisible),
    payload: shallowReadonly(payload),
    trigger: (given: Payload) => afterPlay(() => trigger(given)),
  }
}
