/** Photos of the service come as paths; on a phone the page itself is served from elsewhere. */
export const photoAddress = (photo?: string | null): string | undefined =>
  !photo || /^(http|data:)/.test(photo) ? photo || undefined : `${backend().replace(/\/$/, '')}${photo}`

/** Pictures and videos under `/static/` are served beside the backend: on a developer's machine, at another port. */
export function resolveStatic(address?: string | null): string | undefined {
  if (!backend() || !address?.startsWith('/static/')) return address ?? undefined
  return `${new URL(backend(), location.href).origin.replace(/:8000$/, ':8080')}${address}`
}

const backend = () => window.AppConfig?.API_BASE_URL ?? ''
