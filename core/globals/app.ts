declare global {
  interface WindowEventMap {
    /** The app's first screen stands behind the launch splash. */
    'lu:splash-overlay-painted': CustomEvent
    /** The launch splash may go. */
    'lu:pre-launch-exit': CustomEvent
    /** Sent by the phone's shell: its soft keyboard is gone. */
    keyboardDidHide: Event
  }
}

export {}
