declare global {
  interface Window {
    /** Ids of everything that lies open over the screens, the topmost last. */
    __openSheets?: Set<string | number>
    /** Their stacking orders. */
    __sheetLevels?: Map<string | number, number>
    /** How many of them keep the page from scrolling. */
    __luScrollLocks?: number
  }
  interface WindowEventMap {
    /** The way back was taken while something lies open: what lies on top closes. */
    'close-topmost-sheet': CustomEvent
    /** Something has opened over the page, or closed. */
    'lu:layers-changed': Event
  }
}

export {}
