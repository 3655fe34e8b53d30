/** Query values by name; null and undefined are left out. */
export type PageQuery = Record<string, unknown>

/** What only the site's navigation can do, not the app's. */
export interface SiteNavigation {
  readonly PAGE_ROUTES: Readonly<Record<string, string>>
  getPathForPage(page: string): string
  getAbsoluteUrl(path: string): string
  /** Tells whether an address taken from outside stays on this site. */
  isSafeRedirectUrl(url: unknown): url is string
  /** As `navigateTo`, in place of the current history entry. */
  replaceTo(page: string, query?: PageQuery): void
  /** Swaps another page's content in without leaving this one. */
  loadView(path: string, options?: { pushState?: boolean }): Promise<void>
  navigateToSmooth(page: string, query?: PageQuery): void
  getCurrentPage(): string
  getUrlParams(): Record<string, string>
  getUrlParam(name: string): string | null
  isPublicPage(page?: string): boolean
  isProtectedPage(page?: string): boolean
  goBack(): void
  reload(): void
  /** Answers the browser's back and forward steps; a second copy of the module takes it off again. */
  onPopstate(event: PopStateEvent): void
}

declare global {
  interface Window {
    /** Addresses of the scripts that ran since the page was first swapped in place; null starts anew. */
    _loadViewLoadedSrcs?: Set<string> | null
  }
  interface WindowEventMap {
    /** Another page is to come in place of this one. Whoever has something unsaved prevents the default. */
    'lu:view-leaving': Event
  }
}
