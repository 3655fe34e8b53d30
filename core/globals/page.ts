declare global {
  interface Window {
    /** The application of the page that is shown. It ends when another page is swapped in. */
    _luPage?: { unmount(): void }
  }
}

export {}
