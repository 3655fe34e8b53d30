/** What the phone's shell tells about its soft keyboard. The height, in pixels, stands in any of these places. */
export interface SoftKeyboardEvent extends Event {
  keyboardHeight?: number
  keyboardheight?: number
  detail?: { keyboardHeight?: number; keyboardheight?: number }
}

declare global {
  interface WindowEventMap {
    /** The app's first screen stands behind the launch splash. */
    'lu:splash-overlay-painted': CustomEvent
    /** The launch splash may go. */
    'lu:pre-launch-exit': CustomEvent
    keyboardWillShow: SoftKeyboardEvent
    keyboardDidShow: SoftKeyboardEvent
    keyboardWillHide: SoftKeyboardEvent
    keyboardDidHide: SoftKeyboardEvent
    /** A sign-in with a provider has come back and is being finished, or is done with. */
    'lu:oauth-signing': CustomEvent<{ active: boolean }>
  }
}
