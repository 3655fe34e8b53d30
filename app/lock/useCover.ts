import { onMounted, onScopeDispose, type Ref } from 'vue'
import { stacking } from '#core/look/stacking.ts'
import { makeInert } from '#core/page/inert.ts'

/** While the lock is there, nothing beneath it can be read aloud or pressed, nor what comes meanwhile. */
export function useCover(lock: Readonly<Ref<HTMLElement | null>>) {
  const covered = new Map<Element, () => void>()
  function cover() {
    for (const element of [...document.body.children, ...(lock.value?.parentElement?.children ?? [])]) {
      if (covered.has(element) || element.contains(lock.value)) continue
      // A forced update lies above the lock.
      if (Number(getComputedStyle(element).zIndex) > stacking.TOAST) continue
      covered.set(element, makeInert(element))
    }
  }
  const watching = new MutationObserver(cover)
  onMounted(() => {
    cover()
    for (const parent of [document.body, lock.value!.parentElement!])
      watching.observe(parent, { childList: true })
  })
  onScopeDispose(() => {
    watching.disconnect()
    for (const free of covered.values()) free()
  })
}
