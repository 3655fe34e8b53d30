/** What the header remembers while the page lives. Pages know this object as `HeaderComponent`. */
export const header = {
  /** How each panel closes, by its name. */
  _dropdowns: {} as Record<string, () => void>,
  _autoLoadPromise: undefined as Promise<void> | undefined,
  _closeMobileMenu: null as (() => void) | null,
  /** Waits for a profile menu that comes late. */
  _profileObserver: null as MutationObserver | null,
  _notifDropdownOpen: false,
}
