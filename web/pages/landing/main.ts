import { sessionKeys } from '#core/storage/session.ts'
import { whenParsed } from '#web/frame/dom.ts'
import { goTo } from '#web/navigation/go-to.ts'
import { dropSession } from '#web/session/start-session.ts'
import { keepToken, storedRefreshToken, storedToken } from '#web/session/tokens.ts'
import './style.css'

const CLIPS = ['coffee', 'hearts', 'lights', 'sea'].map(name => `/clips/${name}.webm`)

/**
 * A sign-out ends here: whatever a page has still written on its way out goes, too. A link on somebody else's page signs
 * nobody out, and takes nobody's drafts away.
 */
function finishSignOut() {
  if (document.referrer.startsWith(`${location.origin}/`)) {
    dropSession()
    sessionStorage.clear()
  }
  history.replaceState(null, '', '/')
}

/** As far as this browser knows: the backend isn't asked. */
function isSignedIn(): boolean {
  const token = storedToken()
  return !!token && !!window.AuthUtils?.isTokenValid(token)
}

/** What is left of a session that has run out. One that can be renewed goes on in other tabs: they would be signed out. */
function forgetOldSession() {
  if (!window.AuthUtils || storedRefreshToken()) return
  const { accessToken, oldToken, email, nickname } = sessionKeys
  if (!storedToken() && !localStorage.getItem(oldToken)) return
  keepToken(accessToken, null)
  for (const key of [oldToken, email, nickname]) localStorage.removeItem(key)
}

function chooseClip() {
  const video = document.querySelector<HTMLVideoElement>('#app-promo-video')
  if (video && !video.getAttribute('src')) video.src = CLIPS[Math.floor(Math.random() * CLIPS.length)]!
}

function start() {
  if (new URLSearchParams(location.search).has('logout')) finishSignOut()
  if (isSignedIn()) return goTo('home', undefined, '/home/')
  forgetOldSession()
  chooseClip()
  void window.HeaderComponent?.ensureLoaded()
}
whenParsed(start)
