declare global {
  interface Window {
    /** The application of the page that is shown; the next page ends it. */
    _luPage?: { unmount(): void }
  }
}

export {}
