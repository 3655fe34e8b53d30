import { onMounted, onScopeDispose, ref, type ShallowRef } from 'vue'

/** How far beyond what is in sight of its scroller an element counts as near. */
const MARGIN = '100px 0px'

/** Whether an element has come near what is in sight. Once it has, it stays so. */
export function useNear(element: Readonly<ShallowRef<Element | null>>, scroller: string) {
  const isNear = ref(false)
  let observer: IntersectionObserver | undefined
  onMounted(() => {
    observer = new IntersectionObserver(
      entries => {
        if (!entries.some(({ isIntersecting }) => isIntersecting)) return
        isNear.value = true
        observer?.disconnect()
      },
      { root: element.value!.closest(scroller), rootMargin: MARGIN },
    )
    observer.observe(element.value!)
  })
  onScopeDispose(() => observer?.disconnect())
  return isNear
}
