import { OFFLINE } from '#core/errors/offline.ts'
import type { PageQuery, SiteNavigation } from '#core/globals/navigation.ts'
import type { NavigationUtilsModule } from '#core/globals/session.ts'
import { keepPlace } from '#core/page/keep-place.ts'
import * as address from './address.ts'
import { onPopstate } from './history-steps.ts'
import { PAGE_ROUTES, publicPages } from './routes.ts'
import { loadView } from './view-loader.ts'

function target(page: string, query?: PageQuery) {
  const path = address.addressOf(address.folderPathOf(page), query)
  const url = address.absolute(path)
  console.log('[Navigation]', address.withoutValues(page), address.withoutValues(url), address.siteOrigin())
  return { path, url }
}

const inMinimizedCall = () => !!(window.globalCallManager ?? window.callManager)?.isInActiveMinimizedCall?.()

const navigation: NavigationUtilsModule & SiteNavigation = {
  PAGE_ROUTES,
  getPathForPage: address.pathOf,
  getAbsoluteUrl: address.absolute,
  isSafeRedirectUrl: address.isSafeRedirectUrl,

  navigateTo(page, query) {
    const { path, url } = target(page, query)
    if (!inMinimizedCall()) {
      location.href = url
      return
    }
    // A full load would end the call.
    loadView(path).catch(error => {
      // The browser would show nothing but its word on the lost network, and the call would end for that.
      if (!navigator.onLine) return void window.ToastUtils?.showOnce(OFFLINE, 'error')
      console.error('[Navigation] loadView failed, falling back to full navigate:', error)
      location.href = url
    })
  },
  replaceTo(page, query) {
    location.replace(target(page, query).url)
  },
  loadView,
  navigateToSmooth(page, query) {
    const state = { page }
    history.pushState(state, '', address.addressOf(address.pathOf(page), query, location.origin))
    dispatchEvent(new PopStateEvent('popstate', { state }))
  },
  onPopstate,

  getCurrentPage: () => location.pathname.replace(/^\/|\/$/g, '') || 'home',
  getUrlParams: () => Object.fromEntries(new URLSearchParams(location.search)),
  getUrlParam: name => new URLSearchParams(location.search).get(name),
  isPublicPage: (page = navigation.getCurrentPage()) => publicPages.has(page),
  isProtectedPage: page => !navigation.isPublicPage(page),

  redirectToLogin(returnUrl) {
    navigation.navigateTo('login', {
      return: (typeof returnUrl === 'string' && returnUrl) || location.pathname + location.search,
    })
  },
  redirectToHome() {
    navigation.navigateTo('home')
  },
  goBack: () => history.back(),
  reload: () => location.reload(),
}

const earlier = window.NavigationUtils?.onPopstate
if (earlier) removeEventListener('popstate', earlier)
else keepPlace()
addEventListener('popstate', onPopstate)
window.NavigationUtils = navigation
