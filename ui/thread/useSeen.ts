import { onScopeDispose } from 'vue'

/** Milliseconds in which more may come into sight before it is told. */
const PAUSE = 300

/** Tells once of each watched element that it was seen, at least half of it. Those of a moment are told together. */
export function useSeen<Thing>(tell: (things: Thing[]) => unknown) {
  const watched = new Map<Element, Thing>()
  const seen: Thing[] = []
  let timer: ReturnType<typeof setTimeout> | undefined

  const observer = new IntersectionObserver(
    entries => {
      const before = seen.length
      for (const { target, isIntersecting } of entries) {
        if (!isIntersecting || !watched.has(target)) continue
        seen.push(watched.get(target)!)
        unwatch(target)
      }
      if (seen.length === before) return
      clearTimeout(timer)
      timer = setTimeout(() => tell(seen.splice(0)), PAUSE)
    },
    { threshold: 0.5 },
  )

  function watch(element: Element, thing: Thing) {
    watched.set(element, thing)
    observer.observe(element)
  }
  function unwatch(element: Element) {
    watched.delete(element)
    observer.unobserve(element)
  }
  onScopeDispose(() => {
    observer.disconnect()
    clearTimeout(timer)
  })
  return { watch, unwatch }
}
