declare global {
  interface WindowEventMap {
    /** The app's first screen stands behind the launch splash. */
    'lu:splash-overlay-painted': CustomEvent
    /** The launch splash may go. */
    'lu:pre-launch-exit': CustomEvent
  }
}

export {}
