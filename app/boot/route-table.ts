import type { RouteMeta } from 'vue-router'

declare module 'vue-router' {
  interface RouteMeta {
    /** `false`: open to people who are not signed in. */
    auth?: boolean
    /** The bottom tab bar belongs to this screen. */
    showTabs?: boolean
    navLevel?: 'auth' | 'onboarding' | 'tab' | 'sub-page'
    /** Slides in over its base tab and can be left by a swipe from the edge. */
    subPage?: boolean
    /** An open screen that people who are signed in may see too. */
    skipAuthRedirect?: boolean
    showBack?: boolean
    /** The header's text, unless the screen sets its own. */
    title?: string
    requiresAdmin?: boolean
    /** The screen stays when only the address' query changes. */
    keepsForQuery?: boolean
    /** People write here what nothing else keeps. */
    holdsWords?: boolean
  }
}

interface Row<Name extends string> {
  path: string
  name: Name
  meta: RouteMeta
  /** The screen takes the path's parameters as its properties. */
  props?: boolean
}

const signIn = <const N extends string>(path: string, name: N, more: RouteMeta = {}): Row<N> => ({
  path,
  name,
  meta: { auth: false, navLevel: 'auth', ...more },
})
const step = <const N extends string>(path: string, name: N, more: RouteMeta = {}): Row<N> => ({
  path,
  name,
  meta: { auth: true, navLevel: 'onboarding', ...more },
})
const tab = <const N extends string>(path: string, name: N, title: string): Row<N> => ({
  path,
  name,
  meta: { auth: true, navLevel: 'tab', showTabs: true, title },
})
/** Lies over a tab and fills the screen by itself. */
const alone = <const N extends string>(
  path: string,
  name: N,
  title?: string,
  more: RouteMeta = {},
): Row<N> => ({
  path,
  name,
  meta: { auth: true, navLevel: 'sub-page', title, ...more },
})
/** Slides in over its tab. */
const slide = <const N extends string>(path: string, name: N, title?: string, more: RouteMeta = {}) =>
  alone(path, name, title, { subPage: true, ...more })
/** Slides in and has a button back. */
const page = <const N extends string>(path: string, name: N, title?: string, more: RouteMeta = {}) =>
  slide(path, name, title, { showBack: true, ...more })
const withProps = <N extends string>(row: Row<N>): Row<N> => ({ ...row, props: true })

const alsoSignedIn = { skipAuthRedirect: true }
const writing = { holdsWords: true }
const openToAll = { auth: false, skipAuthRedirect: true }

/** Every screen of the app. Which component draws it is said by its subject's `routes.ts`. */
export const table = [
  // A link that arrives while somebody signs in changes where that leads, not what they have typed.
  signIn('/login', 'login', { keepsForQuery: true }),
  signIn('/register', 'register'),
  signIn('/verify-email', 'verify-email', alsoSignedIn),
  signIn('/verify-mfa', 'verify-mfa', alsoSignedIn),
  signIn('/biometric', 'biometric'),
  signIn('/welcome', 'welcome'),
  signIn('/forgot-password', 'forgot-password', { showBack: true, title: 'Forgot Password' }),
  // Its link comes by mail, whoever is signed in on the phone.
  signIn('/reset-password', 'reset-password', { showBack: true, title: 'Reset Password', ...alsoSignedIn }),
  signIn('/verify/phone-binding', 'verify-phone-binding', alsoSignedIn),
  signIn('/verify/liveness', 'verify-liveness', alsoSignedIn),
  signIn('/verify/identity', 'verify-identity', alsoSignedIn),
  signIn('/verify/review', 'verify-review', alsoSignedIn),
  step('/onboarding', 'onboarding'),
  step('/allow-location', 'allow-location'),
  step('/accept-terms', 'accept-terms'),
  step('/safety-primer', 'safety-primer', openToAll),
  page('/scam-education', 'scam-education', 'Scam Awareness'),
  tab('/explorer', 'explorer', 'Explorer'),
  tab('/inbox', 'inbox', 'Inbox'),
  tab('/messages', 'messages', 'Messages'),
  tab('/schedule', 'schedule', 'Schedule'),
  withProps(page('/schedule/:scheduledDateId', 'date-detail', 'Date Details')),
  tab('/games', 'games', 'Games'),
  withProps(alone('/play/:gameId', 'game-player', 'Play')),
  page('/games/:gameId/lobby', 'game-lobby', 'Game Lobby', { keepsForQuery: true }),
  withProps(slide('/games/result/:matchId', 'game-result', 'Result')),
  page('/games/browse', 'games-catalog', 'All Games'),
  alone('/findme', 'findme', 'FindMe'),
  tab('/parties', 'parties', 'Parties'),
  tab('/profile', 'profile', 'My Profile'),
  withProps(page('/chat/:otherUserId/:profileSecureId?', 'chat')),
  page('/explorer/bulk-message', 'bulk-message', 'Bulk Message', writing),
  page('/explorer/bulk-schedule', 'bulk-schedule', 'Bulk Schedule', writing),
  page('/explorer/:profileSecureId', 'profile-detail', undefined, writing),
  page('/trust-center', 'trust-center', 'Trust Center'),
  page('/gifts', 'gifts', 'Gifts'),
  page('/gift-history', 'gift-history', 'Gift History'),
  page('/create-party', 'create-party', 'Create Party', writing),
  page('/party/:partyId', 'party-detail'),
  page('/search', 'search', 'Search'),
  page('/matches', 'matches', 'Matches'),
  page('/call-history', 'call-history', 'Call History'),
  page('/notifications', 'notifications', 'Notifications'),
  page('/settings', 'settings', 'Settings'),
  page('/tax-profile', 'tax-profile', 'Tax Profile', writing),
  page('/tax-documents', 'tax-documents', 'Tax Documents'),
  page('/account', 'account', 'Account', writing),
  page('/explorer-preferences', 'explorer-preferences', 'Explorer Preferences', writing),
  page('/liveness', 'liveness', 'Liveness Check'),
  page('/verify-id', 'verify-id', 'Verify ID'),
  page('/your-privacy', 'your-privacy', 'Your Privacy'),
  page('/security-dashboard', 'security-dashboard', 'Security Dashboard', { requiresAdmin: true }),
  tab('/live', 'live', 'Live'),
  page('/live/new', 'go-live-setup', 'Go Live'),
  page('/live/new/audience', 'go-live-audience', 'Audience'),
  page('/live/new/review', 'go-live-review', 'Review & Go Live'),
  slide('/live/:id/summary', 'go-live-summary', 'Live Summary'),
  page('/rose-leaderboard', 'rose-leaderboard', 'Rose Leaderboard'),
  page('/privacy', 'privacy', 'Privacy Policy', openToAll),
  page('/terms', 'terms', 'Terms of Service', openToAll),
  page('/safety', 'safety', 'Safety Tips', openToAll),
  page('/biometric-policy', 'biometric-policy', 'Biometric Data Policy', openToAll),
]

export type RouteName = (typeof table)[number]['name']

/** Screens of one subject by route name; each is fetched when its route is first opened. */
export type Screens = Partial<Record<RouteName, () => Promise<{ default: unknown }>>>

/** `export default screens({ login: () => import('./LoginView.vue') })` in `app/<subject>/routes.ts`. */
export const screens = (list: Screens): Screens => list
