/** Photos of the service come as paths; on a phone the page itself is served from elsewhere. */
export const photoAddress = (photo?: string | null): string | undefined =>
  !photo || /^(http|data:)/.test(photo) ? photo || undefined : `${backend().replace(/\/$/, '')}${photo}`

const backend = () => window.AppConfig?.API_BASE_URL ?? ''
