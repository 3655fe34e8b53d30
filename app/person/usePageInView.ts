import { ref } from 'vue'

/** Which page of a strip that scrolls sideways is in view, counted from 0. */
export function usePageInView() {
  const page = ref(0)
  function follow({ currentTarget }: Event) {
    const { scrollLeft, clientWidth } = currentTarget as HTMLElement
    // Where one reads from the right, the offset is negative.
    if (clientWidth) page.value = Math.round(Math.abs(scrollLeft) / clientWidth)
  }
  return { page, follow }
}
