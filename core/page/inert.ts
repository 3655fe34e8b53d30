declare global {
  interface Window {
    /** How many hold an element. One count for the page: the app and the shared modules are scripts of their own. */
    __luInert?: WeakMap<Element, number>
  }
}

/**
 * Takes an element from keys, fingers and screen readers. Everybody who does so gets a function that lets it go; it is
 * free again when the last one has called theirs.
 */
export function makeInert(element: Element): () => void {
  let isHeld = false
  function hold(wanted: boolean) {
    if (wanted === isHeld) return
    isHeld = wanted
    window.__luInert ??= new WeakMap()
    const holds = window.__luInert
    const count = (holds.get(element) ?? 0) + (wanted ? 1 : -1)
    holds.set(element, count)
    element.toggleAttribute('inert', count > 0)
  }
  hold(true)
  return () => hold(false)
}

/** Whether a call, the lock or a dialog lies over it: then nobody reads what stands there. */
export const isCovered = (element: Element | null | undefined): boolean => !!element?.closest('[inert]')
