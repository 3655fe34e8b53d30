/** The site's header. The app has none. */
export interface HeaderComponentModule {
  /** Wires the markup that stands in the page; again after it was put in anew. */
  init(): Promise<void>
  /** Puts the header in where it is missing, and brings it up to date with the session. Never rejects. */
  ensureLoaded(): Promise<void>
  /** Shows the header of a visitor or of somebody who is signed in. */
  applyAuthState(): void
  updateActiveNavLink(): void
  /** Wires the theme switch, also one that stands in a page without the header. */
  setupDarkMode(): void
  refreshAvatar(): Promise<void>
  /** Whether the bell says that something is unread. */
  _updateBadge(count: number): void
}

export interface ThemeChange {
  theme: 'light' | 'dark' | 'system'
  source: 'header' | 'settings'
}

declare global {
  interface Window {
    HeaderComponent?: HeaderComponentModule
    /** Set once the header has asked for the interface sounds. */
    _soundUtilsLoading?: boolean
  }
  interface WindowEventMap {
    /** The choice is stored and the root element has its class by the time this is sent. */
    'lu:theme-changed': CustomEvent<ThemeChange | null>
    'profile-photo-updated': CustomEvent
    'stealth-mode-changed': CustomEvent<{ active: boolean }>
  }
}
