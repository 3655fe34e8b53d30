declare global {
  interface Window {
    HeaderComponent?: { init(): Promise<unknown> }
  }
}

export {}
