import type { ModuleSet } from './module-sets.ts'

/** What a page folder says of itself; the build writes the page's HTML from it. */
export interface Page {
  /** Folder address with both slashes: `/explorer/`. */
  address: string
  title: string
  description?: string
  /** The shared modules that the page loads before its own script. */
  modules: ModuleSet
  /** Name of the page's script and style under `/js/` and `/css/`, where it isn't the folder's. */
  script?: string
  /** Id of the element that the page's application mounts on; the template adds it when `body.html` is absent. */
  mount?: string
  bodyClass?: string
  /** Who can open the page: the walk-through test visits it as this person. Default `visitor`. */
  who?: 'visitor' | 'member' | 'admin'
  /** Query that the walk-through test opens the page with, when it needs one. */
  sampleQuery?: string
  /** Further addresses under which the same page is served. */
  aliases?: string[]
}

export const definePage = (page: Page): Page => page
