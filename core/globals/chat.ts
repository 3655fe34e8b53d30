declare global {
  interface Window {
    /** Pictures of messages that are being fetched now. */
    _msgImgFetchCount?: number
  }
}

export {}
