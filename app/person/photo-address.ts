/** Photos of the service come as paths; on a phone the page itself is served from elsewhere. */
export const photoAddress = (photo?: string | null): string | undefined =>
  !photo ? undefined : /^(http|data:)/.test(photo) ? photo : `${window.AppConfig?.API_BASE_URL ?? ''}${photo}`
