/** An element, and what stands beside it in the page. */
export interface Place {
  node: Element
  next: Element | null
  previous: Element | null
}

/** Where `target` stands, from the inside out. It can be asked for as long as that one is there. */
export function placesOf(target: Element | null | undefined): Place[] {
  const places: Place[] = []
  for (let node = target; node && node !== document.body; node = node.parentElement)
    places.push({ node, next: node.nextElementSibling, previous: node.previousElementSibling })
  return places
}

const canBeSeen = (node: Element | null) =>
  !!node?.isConnected && [...node.getClientRects()].some(({ width, height }) => width && height)

/** Whatever is left nearest to where the innermost of `places` was. */
function nearest(places: Place[]): HTMLElement | undefined {
  const left = places.findIndex(({ node }) => canBeSeen(node))
  // It is still there: whoever left it wanted to. Or nothing is left, as between two pages.
  if (left < 1) return
  const { next, previous } = places[left - 1]!
  const found = [next, previous, places[left]!.node].find(canBeSeen)
  if (found instanceof HTMLElement && !found.closest('[inert], [aria-hidden="true"]')) return found
}

/** Takes the focus without being a control: a key that is still held presses nothing, and Tab goes on from there. */
export function beginAt(node: HTMLElement) {
  if (!node.hasAttribute('tabindex')) {
    node.tabIndex = -1
    node.style.outline = 'none'
    const restore = () => {
      node.removeAttribute('tabindex')
      node.style.outline = ''
    }
    node.addEventListener('blur', restore, { once: true })
  }
  node.focus({ preventScroll: true })
}

/** Takes the focus to whatever is left beside an element that has gone. */
export function goOnBeside(places: Place[]) {
  const found = nearest(places)
  if (found) beginAt(found)
}

/**
 * A button that goes when it is pressed, as in a hint that is dismissed, leaves the focus to the page, and a screen
 * reader begins anew at its top. From now on, whoever uses keys or a screen reader goes on beside it.
 */
export function keepPlace() {
  let isPointed = false
  const follow = ({ type, detail }: UIEvent) => {
    // A click by a key or a screen reader has no number.
    isPointed = type === 'pointerdown' || (type === 'click' && detail > 0)
  }
  for (const type of ['pointerdown', 'keydown', 'click'] as const)
    document.addEventListener(type, follow, { capture: true, passive: true })
  document.addEventListener('focusout', ({ target, relatedTarget }) => {
    if (isPointed || relatedTarget || !(target instanceof Element)) return
    const places = placesOf(target)
    // What gives the focus away by itself does it until then.
    requestAnimationFrame(() =>
      setTimeout(() => {
        if (document.activeElement === document.body) goOnBeside(places)
      }),
    )
  })
}
