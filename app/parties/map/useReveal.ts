import { onScopeDispose, type Ref } from 'vue'

/** Milliseconds in which a screen that comes back has its size. */
const SETTLED = 2000

/** Runs a step at once, and again as soon as the element has a size: a screen that comes back may not have one yet. */
export function useReveal(place: Readonly<Ref<HTMLElement | null>>, step: () => void): () => void {
  let observer: ResizeObserver | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  const stop = () => {
    observer?.disconnect()
    clearTimeout(timer)
  }
  onScopeDispose(stop)

  return () => {
    step()
    stop()
    if (!place.value) return
    observer = new ResizeObserver(([entry]) => {
      if (!entry?.contentRect.width || !entry.contentRect.height) return
      stop()
      step()
    })
    observer.observe(place.value)
    timer = setTimeout(stop, SETTLED)
  }
}
