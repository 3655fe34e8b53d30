import { type Ref, type WatchSource, watch } from 'vue'

/** Each step of a form begins at `top`, however far down the one before was left, and is read aloud from there. */
export function useFromTop(step: WatchSource, top: Readonly<Ref<HTMLElement | null>>) {
  function goToTop() {
    const element = top.value
    if (!element) return
    element.scrollIntoView({ block: 'start', behavior: 'instant' })
    // Who is typing goes on.
    if (document.activeElement?.matches('input, textarea, select')) return
    element.tabIndex = -1
    element.style.outline = 'none'
    element.focus({ preventScroll: true })
  }
  watch(step, goToTop, { flush: 'post' })
}
