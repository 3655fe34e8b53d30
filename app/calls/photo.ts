/** Photos come as paths of the service, and the app's own pages are served from elsewhere. */
export function absolutePhoto(given: unknown): string {
  const address = typeof given === 'string' ? given.trim() : ''
  if (!address.startsWith('/')) return address
  return `${(window.AppConfig?.API_BASE_URL ?? '').replace(/\/$/, '')}${address}`
}
