/** The backend's origin. On a developer's machine, the site with its files stands beside it at another port. */
function baseOf(api: string): string {
  const origin = /^https?:\/\/[^/?#]+/i.exec(api)?.[0]
  return (origin ?? api.replace(/\/$/, '')).replace(/:8000$/, ':8080')
}

/** Addresses of the service's clips and covers: on a phone, the page itself is served from elsewhere. */
export function useStaticUrl() {
  const staticBase = baseOf(window.AppConfig?.API_BASE_URL ?? '')
  const resolveStatic = <Address extends string | null | undefined>(address: Address) =>
    address?.startsWith('/static/') ? staticBase + address : address
  return { staticBase, resolveStatic }
}
