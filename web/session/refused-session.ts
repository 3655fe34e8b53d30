import { endSession } from '#core/page/end-session.ts'
import { keepWantedPlace } from '#core/page/wanted-place.ts'
import { tabKeys } from '#core/storage/session.ts'
import { leaveNotice } from './end-notice.ts'
import { warningFor } from './end-warning.ts'
import { whoIsHere } from './tokens.ts'

interface Refusal {
  /** What the backend said. */
  detail: string
  /** On the site, a registration that has begun outlives the session. */
  keepDraft?: boolean
}

/** Ends the session on this device after the backend refused it, and leads to the sign-in. */
export function leaveRefused({ detail, keepDraft = false }: Refusal) {
  const userId = whoIsHere()
  const here = window.__LU_MOBILE_SPA__ ? location.hash.slice(1) : location.pathname + location.search
  // A second refusal must not take away what the first one has to say.
  endSession('refused', [tabKeys.endNotice, tabKeys.wantedPlace, ...(keepDraft ? [tabKeys.draftToken] : [])])
  const warning = warningFor(detail)
  if (warning) window.ToastUtils?.showOnce(warning, 'warning', 5000)
  if (isSignInPage()) return
  // The app shows its sign-in without leaving the page: the notice stays.
  if (warning && !window.__LU_MOBILE_SPA__) leaveNotice(warning)
  if (userId !== null) keepWantedPlace(here, userId)
  leadToSignIn()
}

function isSignInPage(): boolean {
  const { pathname, hash } = location
  return (
    pathname.includes('/auth/') || (pathname === '/' && !hash) || /\/(login|register)/.test(pathname + hash)
  )
}

function leadToSignIn() {
  if (window.NavigationUtils?.redirectToLogin) window.NavigationUtils.redirectToLogin()
  // The app's own navigation comes last in its start; its first route leads to the sign-in then.
  else if (!window.__LU_MOBILE_SPA__) location.href = `${location.origin}/auth/login/`
}
