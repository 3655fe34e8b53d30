import type { ModuleSet } from './module-sets.ts'

/** What a page folder says of itself; the build writes the page's HTML from it. */
export interface Page {
  /** Folder address with both slashes: `/explorer/`. */
  address: string
  title: string
  description?: string
  /** The shared modules that the page loads before its own script. */
  modules: ModuleSet
  /** Shared modules that only this page needs besides its set. */
  moreModules?: string[]
  /** Plain sheets of `web/served.ts` that it links besides: `css/otp`. */
  sheets?: string[]
  /** Name of the page's script and style under `/js/` and `/css/`, where it isn't the folder's. */
  script?: string
  /** Id of the element that the page's application mounts on; the template adds it when `body.html` is absent. */
  mount?: string
  bodyClass?: string
  /** False for a page that stands alone, such as a sign-in. Others have the site's header where their set loads it. */
  header?: false
  /** Who can open the page: the walk-through test visits it as this person. Default `visitor`. */
  who?: 'visitor' | 'member' | 'admin' | 'super'
  /** Query that the walk-through test opens the page with, when it needs one. */
  sampleQuery?: string
  /** Of the pages under /games/: the scene's colour, where the ground isn't the theme's. */
  ground?: string
  /** Of the pages under /games/: colours change smoothly once the page has loaded. */
  themeTransitions?: boolean
  /** Of the pages that somebody joins by: which of the five steps this one is. */
  registrationStep?: 1 | 2 | 3 | 4 | 5
  /** The page only leads on: its script runs before anything is painted, and browsers without scripts go here. */
  leadsTo?: string
  /** Further addresses under which the same page is served. */
  aliases?: string[]
}

export const definePage = (page: Page): Page => page
