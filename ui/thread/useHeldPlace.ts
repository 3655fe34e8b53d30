import { onScopeDispose, type ShallowRef, watch } from 'vue'

/** Pixels from the end at which a list still counts as being there: it may rest between two of them. */
const AT_END = 2

/**
 * Keeps what somebody reads where it is while the list changes around it. The scroller is a reversed column, which
 * counts from its end: nothing above the reader can move it, and at the end new messages push the older ones up. What
 * changes below the reader is made good here. Browsers would do it by themselves, but not all of them.
 */
export function useHeldPlace(
  scroller: Readonly<ShallowRef<HTMLElement | null>>,
  content: Readonly<ShallowRef<HTMLElement | null>>,
) {
  /** The last row in sight, and what lies below it. Scrolling doesn't change that distance. */
  let row: Element | undefined
  let below = 0

  const isAtEnd = () => !scroller.value || scroller.value.scrollTop > -AT_END
  const roomBelow = (element: Element) =>
    content.value!.getBoundingClientRect().bottom - element.getBoundingClientRect().bottom

  function lastInSight(): Element | undefined {
    const edge = scroller.value!.getBoundingClientRect().bottom
    const isInSight = (element: Element) => element.getBoundingClientRect().bottom <= edge
    let found = row?.isConnected ? row : [...content.value!.querySelectorAll('[data-row]')].at(-1)
    const next = (element: Element) => {
      const { nextElementSibling: after } = element
      return after?.hasAttribute('data-row') ? after : null
    }
    for (let after = found && next(found); after && isInSight(after); after = next(after)) found = after
    while (found && !isInSight(found)) {
      const before = found.previousElementSibling
      if (!before?.hasAttribute('data-row')) break
      found = before
    }
    return found
  }

  function hold() {
    if (!scroller.value || !content.value) return
    if (row?.isConnected) {
      const grown = roomBelow(row) - below
      if (Math.abs(grown) >= 0.5) scroller.value.scrollTop -= grown
    }
    row = isAtEnd() ? undefined : lastInSight()
    below = row ? roomBelow(row) : 0
  }

  /** For a jump to another place. */
  const letGo = () => {
    row = undefined
  }

  // Tells of a change before it is painted.
  const sizes = new ResizeObserver(hold)
  watch(
    [scroller, content],
    elements => {
      sizes.disconnect()
      for (const element of elements) if (element) sizes.observe(element)
    },
    { flush: 'post', immediate: true },
  )
  onScopeDispose(() => sizes.disconnect())

  return { hold, letGo, isAtEnd }
}
