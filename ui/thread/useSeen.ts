import { onScopeDispose } from 'vue'
import { isCovered } from '#core/page/inert.ts'

/** Milliseconds in which more may come into sight before it is told. */
const PAUSE = 300

/** Tells once of each watched element that it was seen, at least half of it. Those of a moment are told together. */
export function useSeen<Thing>(tell: (things: Thing[]) => unknown) {
  const watched = new Map<Element, Thing>()
  const inSight = new Set<Element>()
  let timer: ReturnType<typeof setTimeout> | undefined

  function look() {
    const seen = [...inSight].filter(element => !isCovered(element))
    const things = seen.map(element => watched.get(element)!)
    seen.forEach(unwatch)
    if (things.length) tell(things)
  }
  function lookSoon() {
    clearTimeout(timer)
    if (inSight.size) timer = setTimeout(look, PAUSE)
  }

  const observer = new IntersectionObserver(
    entries => {
      for (const { target, isIntersecting } of entries)
        if (isIntersecting && watched.has(target)) inSight.add(target)
        else inSight.delete(target)
      lookSoon()
    },
    { threshold: 0.5 },
  )
  const uncovering = new MutationObserver(lookSoon)
  uncovering.observe(document, { subtree: true, attributeFilter: ['inert'] })

  function watch(element: Element, thing: Thing) {
    watched.set(element, thing)
    observer.observe(element)
  }
  function unwatch(element: Element) {
    watched.delete(element)
    inSight.delete(element)
    observer.unobserve(element)
  }
  onScopeDispose(() => {
    observer.disconnect()
    uncovering.disconnect()
    clearTimeout(timer)
  })
  return { watch, unwatch }
}
