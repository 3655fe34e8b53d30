/** Pictures and videos under `/static/` are served beside the backend: on a developer's machine, at another port. */
export function resolveStatic(address?: string | null): string | undefined {
  const base = window.AppConfig?.API_BASE_URL
  if (!base || !address?.startsWith('/static/')) return address ?? undefined
  return `${new URL(base, location.href).origin.replace(/:8000$/, ':8080')}${address}`
}
