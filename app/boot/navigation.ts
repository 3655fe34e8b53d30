import type { NavigationUtilsModule } from '#core/globals/session.ts'
import { router } from './router.ts'

/** What the shared modules call a page, where the app's path isn't the same word. */
const paths = new Map([['biometric-sign-in', '/biometric']])

/** The navigation that the shared modules find in the app: it moves the router instead of loading pages. */
export const navigation: NavigationUtilsModule = {
  navigateTo: (page, query) =>
    void router.push({ path: paths.get(page) ?? `/${page}`, query: query as Record<string, string> }),
  redirectToLogin: () => void router.push('/login'),
  redirectToHome: () => void router.push('/explorer'),
}
