// Where a conversation lies over the list, the browser's Back leads from one to the other.

/** As the page's own style has it. */
const NARROW = '(max-width: 767px)'

const isNamed = () => /[?&](with|start)=/.test(location.search)

/** The entry below this one is the list. */
export const isStep = (): boolean => !!history.state?.isOverList

/** A conversation is about to lie over the list. One that the address has asked for is where the person wanted to go. */
export function beginStep() {
  if (!location.pathname.startsWith('/messages') || isNamed() || !matchMedia(NARROW).matches) return
  history.replaceState({ ...history.state, within: true }, '')
  history.pushState({ within: true, isOverList: true }, '')
}
