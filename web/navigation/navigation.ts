/*
 * Fills `window.NavigationUtils`, through which scripts change pages, and listens for link clicks
 * and history steps. A page name becomes a path, then a full load or, while a minimized call runs
 * or the network is gone, a content swap by `loadView`. Plain links are taken over only in that
 * same state; otherwise the browser follows them. Back and forward go to `onPopstate`, which
 * `navigateToSmooth` reaches too, by sending a step of its own.
 */
import { OFFLINE } from '#core/errors/offline.ts'
import type { PageQuery, SiteNavigation } from '#core/globals/navigation.ts'
import type { NavigationUtilsModule } from '#core/globals/session.ts'
import { keepPlace } from '#core/page/keep-place.ts'
import { leaveWord } from '#core/page/own-way.ts'
import * as address from './address.ts'
import { onPopstate } from './history-steps.ts'
import { stepOutOfLayers } from './layer-steps.ts'
import { PAGE_ROUTES, publicPages } from './routes.ts'
import { loadView } from './view-loader.ts'

function target(page: string, query?: PageQuery) {
  const path = address.addressOf(address.folderPathOf(page), query)
  const url = address.absolute(path)
  console.log('[Navigation]', address.withoutValues(page), address.withoutValues(url), address.siteOrigin())
  return { path, url }
}

/** A game needs the window for itself: its scripts stand in the head. */
const isGame = (path: string) => /^\/games\/(?!findme)[\w-]/.test(path)
const inMinimizedCall = () => !!(window.globalCallManager ?? window.callManager)?.isInActiveMinimizedCall?.()
/** A full load would end the call; without a network, it would leave nothing but the browser's word on that. */
const mustStay = () => inMinimizedCall() || !navigator.onLine

const navigation: NavigationUtilsModule & SiteNavigation = {
  PAGE_ROUTES,
  getPathForPage: address.pathOf,
  getAbsoluteUrl: address.absolute,
  isSafeRedirectUrl: address.isSafeRedirectUrl,

  navigateTo(page, query) {
    const { path, url } = target(page, query)
    // Buttons name a page and what it is for. A whole address may have come with a link.
    if (query) leaveWord(path)
    if (!mustStay() || isGame(path)) {
      location.href = url
      return
    }
    // Offline, a failed swap leaves the person on this page with a toast. Online, the full load
    // goes ahead, even though it ends the call.
    loadView(path).catch(error => {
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
    // `pushState` fires no event by itself. `onPopstate` loads the view without adding a second
    // entry.
    dispatchEvent(new PopStateEvent('popstate', { state }))
  },
  onPopstate,

  // `/register/verify-email/` gives `register/verify-email`, the form that `publicPages` holds.
  getCurrentPage: () => location.pathname.replace(/^\/|\/$/g, '') || 'home',
  getUrlParams: () => Object.fromEntries(new URLSearchParams(location.search)),
  getUrlParam: name => new URLSearchParams(location.search).get(name),
  isPublicPage: (page = navigation.getCurrentPage()) => publicPages.has(page),
  isProtectedPage: page => !navigation.isPublicPage(page),

  // Anything but a non-empty string, such as a click event, gives way to the current address.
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

/** Plain links, too, would load their page anew. */
function onLink(event: MouseEvent) {
  const link = (event.target as Element).closest?.<HTMLAnchorElement>('a[href]')
  const isOther = event.button || event.ctrlKey || event.metaKey || event.shiftKey || event.altKey
  if (!link || link.target || link.download || link.origin !== location.origin || isOther) return
  if (event.defaultPrevented || !mustStay()) return
  const { pathname, search, hash } = link
  // A place on this page.
  if (hash && pathname + search === location.pathname + location.search) return
  event.preventDefault()
  navigation.navigateTo(pathname + search + hash)
}

/**
 * When this runs again in the same document, the old handler goes, so that one step isn't answered
 * twice; the other listeners are added only once.
 */
const earlier = window.NavigationUtils?.onPopstate
if (earlier) removeEventListener('popstate', earlier)
else {
  keepPlace()
  stepOutOfLayers()
  addEventListener('click', onLink)
}
// Must follow `stepOutOfLayers`: its listener runs first and stops the event when a step only
// closes a layer.
addEventListener('popstate', onPopstate)
window.NavigationUtils = navigation
