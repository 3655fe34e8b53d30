import type { PageQuery } from '#core/globals/navigation.ts'
import { folderRoutes, PAGE_ROUTES } from './routes.ts'

const withSlash = (path: string) => (path.startsWith('/') ? path : `/${path}`)
const routeOf = (page: string) => (Object.hasOwn(PAGE_ROUTES, page) ? PAGE_ROUTES[page]! : page)

export const pathOf = (page: string) => withSlash(routeOf(page))

/** As `pathOf`, for a full load: folder pages end in a slash, so that no redirect is needed. */
export const folderPathOf = (page: string) =>
  folderRoutes.has(routeOf(page)) ? `${pathOf(page)}/` : pathOf(page)

/** Where absolute addresses begin. */
export const siteOrigin = () => window.getCanonicalOrigin?.() ?? location.origin

export const absolute = (path: string) => siteOrigin() + withSlash(path)

/** Path, query and place of a navigation. A value replaces one of the same name that the path carries itself. */
export function addressOf(path: string, query: PageQuery = {}, origin = siteOrigin()): string {
  const address = new URL(path, origin)
  for (const [name, value] of Object.entries(query))
    if (value !== null && value !== undefined) address.searchParams.set(name, String(value))
  return address.pathname + address.search + address.hash
}

/** True only for a path on this site: addresses from a page's query are followed after this check. */
export function isSafeRedirectUrl(url: unknown): url is string {
  return typeof url === 'string' && /^\/[^/\\]/.test(url) && !/[\t\n\r]/.test(url)
}

/** An address as it may be logged: queries can hold half of a sign-in, so their values stay out. */
export const withoutValues = (address: string) => address.replace(/=[^&#]*/g, '')
