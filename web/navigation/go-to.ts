import type { PageQuery } from '#core/globals/navigation.ts'

/**
 * Opens a page by its name, or by an address on this site, and lets a running call go on. `address` is for documents
 * without the navigation module.
 */
export function goTo(page: string, query?: PageQuery, address = page.startsWith('/') ? page : `/${page}`) {
  if (window.NavigationUtils) return void window.NavigationUtils.navigateTo(page, query)
  const target = new URL(address, location.origin)
  for (const [name, value] of Object.entries(query ?? {})) target.searchParams.set(name, String(value))
  location.href = target.href
}
