declare global {
  interface WindowEventMap {
    /** The tab that is open was tapped again. */
    'tab:retap': CustomEvent<{ name: string }>
  }
}

export {}
