import { loadView, shownAt, shownBefore } from './view-loader.ts'

/** Parts of the site whose pages can be swapped in place. */
const SECTIONS = [
  '/home',
  '/messages',
  '/explorer',
  '/schedule',
  '/parties',
  '/profile',
  '/settings',
  '/account',
  '/live',
  '/spotlight',
]

/**
 * A link to a place within the page is a step, too, but asks for no other page. Entries that a page has made for what it
 * shows one over the other say so (`within`), and the page answers them by itself.
 */
function isWithinPage(state: { within?: boolean } | null): boolean {
  const { pathname, hash, href } = location
  // The same link once more changes nothing in the address.
  const isPlace = hash !== shownAt.fragment || href.includes('#')
  const within = pathname === shownAt.path && (isPlace || !!state?.within)
  shownAt.fragment = hash
  return within
}

/** Answers the browser's back and forward steps between entries of one loaded page. */
export function onPopstate({ state }: PopStateEvent) {
  const within = isWithinPage(state)
  // The parties page has views of its own, as long as it is the one that shows.
  const isItsView = !!state && typeof state === 'object' && 'partiesView' in state
  if (within || (isItsView && location.pathname === shownAt.path)) return
  const address = location.pathname + location.search
  const isKnown = address === '/' || SECTIONS.some(section => address.startsWith(section))
  if (isKnown || shownBefore.has(location.pathname))
    loadView(address, { pushState: false }).catch(error =>
      console.error('loadView (popstate) failed:', error),
    )
}
