import { onScopeDispose, type ShallowRef, watch } from 'vue'
import { useLater } from './useLater.ts'

/** Pixels below what can be seen. */
const NEAR = 100
/** Milliseconds until a page that failed is asked for again. */
const PAUSE = 15_000

function scrollerOf(element: Element): Element | null {
  for (let node = element.parentElement; node; node = node.parentElement)
    if (/auto|scroll/.test(getComputedStyle(node).overflowY)) return node
  return null
}

/**
 * Calls `more` whenever the marker at the end of a list comes near. It tells whether that went well: then the next part
 * may be due at once, since what came may have added nothing that can be seen.
 */
export function useListEnd(marker: Readonly<ShallowRef<Element | null>>, more: () => Promise<boolean>) {
  const later = useLater()
  let observer: IntersectionObserver | undefined
  /** For a part, or for the end of the pause after one that failed. The marker may go and come again meanwhile. */
  let isWaiting = false
  const observe = () => {
    if (marker.value && !isWaiting) observer?.observe(marker.value)
  }
  const goOn = () => {
    isWaiting = false
    observe()
  }

  watch(
    marker,
    end => {
      observer?.disconnect()
      observer = undefined
      if (!end) return
      observer = new IntersectionObserver(
        async entries => {
          if (isWaiting || !entries.at(-1)?.isIntersecting) return
          isWaiting = true
          observer?.unobserve(end)
          if (await more()) goOn()
          else later(goOn, PAUSE)
        },
        { root: scrollerOf(end), rootMargin: `0px 0px ${NEAR}px` },
      )
      observe()
    },
    { flush: 'post' },
  )
  onScopeDispose(() => observer?.disconnect())
}
