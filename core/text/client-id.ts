/** Names what is sent, so that the service and the person's other devices know it when it comes again. */
export const newClientId = (): string =>
  // Only pages from a safe address have the first.
  globalThis.crypto?.randomUUID?.() ??
  `c_${Date.now().toString(36)}_${Math.random().toString(36).slice(2, 10).padEnd(8, '0')}`
