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

  watch(
    marker,
    end => {
      observer?.disconnect()
      observer = undefined
      if (!end) return
      const mine = new IntersectionObserver(
        async entries => {
          if (!entries.at(-1)?.isIntersecting) return
          mine.unobserve(end)
          const again = () => mine === observer && mine.observe(end)
          if (await more()) again()
          else later(again, PAUSE)
        },
        { root: scrollerOf(end), rootMargin: `0px 0px ${NEAR}px` },
      )
      observer = mine
      observer.observe(end)
    },
    { flush: 'post' },
  )
  onScopeDispose(() => observer?.disconnect())
}
