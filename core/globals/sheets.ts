declare global {
  interface Window {
    /** Ids of everything that lies open over the screens, the topmost last. */
    __openSheets?: Set<string | number>
    /** How many of them keep the page from scrolling. */
    __luScrollLocks?: number
  }
  interface WindowEventMap {
    /** The phone's back button was pressed while a sheet is open: the topmost one closes. */
    'close-topmost-sheet': CustomEvent
  }
}

export {}
