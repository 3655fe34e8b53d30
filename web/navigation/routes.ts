import { gamePages } from '#core/games/pages.ts'

/** Pages with an address of their own folder, by the name that scripts call them. */
const folderPages = {
  login: 'auth/login',
  'loading-login-state': 'auth/loading-state',
  register: 'register',
  'verify-email': 'register/verify-email',
  'verify-mfa': 'register/verify-mfa',
  'phone-binding-verification': 'register/phone-binding-verification',
  'official-identity-scan': 'register/official-identity-scan',
  'anti-deepfake-liveness-check': 'register/anti-deepfake-liveness-check',
  'secure-account-entry': 'register/secure-account-entry',
  'security-clearance-review': 'register/security-clearance-review',
  'verification-and-fix-screen': 'register/verification-and-fix-screen',
  'forgot-password': 'password-reset/forgot',
  'reset-password': 'password-reset/reset',
  'password-reset-confirmation': 'password-reset/confirmation',
  'incoming-call-screen': 'calls/incoming',
  'video-call-pip': 'calls/pip',
  'explorer-preferences': 'profile/explorer-preferences',
  schedule: 'schedule',
  'trust-center': 'trust-center',
  notifications: 'notifications',
  gifts: 'gifts',
  'gift-history': 'gift-history',
  matches: 'matches',
  privacy: 'privacy',
  terms: 'terms',
  safety: 'safety',
  onboarding: 'onboarding',
  'oauth-callback': 'auth/oauth-callback',
  'safety-primer': 'safety-primer',
  'scam-education': 'scam-education',
  'your-privacy': 'your-privacy',
  live: 'live',
  /** An older name of the live page. */
  spotlight: 'live',
  games: 'games',
} as const

const gameFolders = Object.values(gamePages).flatMap(({ folder, hasName }) => (hasName ? [folder] : []))

/** The site's pages by name. A name that is missing here is its own route. */
export const PAGE_ROUTES: Readonly<Record<string, string>> = {
  ...folderPages,
  'games-findme': 'discovery/?mode=findme',
  // Played on its own page only.
  'games-poke': 'games/poke',
  ...Object.fromEntries(gameFolders.map(folder => [`games-${folder}`, `games/${folder}`])),
}

/** Routes that are always addressed with a slash at the end. */
export const folderRoutes: ReadonlySet<string> = new Set([
  ...Object.values(folderPages),
  'explorer',
  'messages',
  'parties',
  'home',
  'profile',
  'account',
  'settings',
  'spotlight',
  'games/findme',
])

/** Pages that nobody has to be signed in for. */
export const publicPages: ReadonlySet<string> = new Set([
  'home',
  'auth/login',
  'auth/loading-state',
  'auth/oauth-callback',
  'register',
  'register/verify-email',
  'register/verify-mfa',
  'password-reset/forgot',
  'password-reset/reset',
  'password-reset/confirmation',
  'account-create-successful',
  'post-registration-welcome',
  'login',
  'verify-email',
  'verify-mfa',
])
