import { endSession } from '#core/page/end-session.ts'
import { atSessionEnd, tellSessionEnded } from '#core/page/session-end.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { isInFrame } from '../realtime/frame.ts'
import { stopTelling } from './tell-sign-out.ts'
import { whoIsHere } from './tokens.ts'

/** Milliseconds in which this tab hears by itself what has ended a session in another one. */
const OWN_END = 1000

/** Keeps a page of the site to the person that it was made for. The app has a way of its own. */
export function followSession() {
  if (window.__LU_MOBILE_SPA__ || isInFrame()) return
  /** Whose things this page shows: still theirs after a sign-out, when the browser may bring it back. */
  let shown = whoIsHere()
  window.__luTokensChanged = () => {
    const now = whoIsHere()
    if (now === null) return
    shown = now
    stopTelling()
  }
  /** Nobody sees the last person's page while the browser fetches another. What is heard meanwhile changes nothing. */
  const hide = () => {
    shown = null
    document.documentElement.style.display = 'none'
  }
  function loadAnew() {
    hide()
    // What still waits, a payment for one, would go out under the new name until the other page is here.
    tellSessionEnded()
    location.reload()
  }
  function leave(why: 'elsewhere' | 'lost-elsewhere') {
    hide()
    endSession(why)
    location.replace('/')
  }

  // Steps back and forth bring pages out of the browser's memory as they were left.
  window.addEventListener('pageshow', ({ persisted }) => {
    if (persisted && shown !== null && shown !== whoIsHere()) loadAnew()
  })

  let leaving: ReturnType<typeof setTimeout> | undefined
  atSessionEnd(() => clearTimeout(leaving))
  // Another tab signed out, or somebody in.
  window.addEventListener('storage', ({ key }) => {
    if (key !== sessionKeys.accessToken && key !== null) return
    const now = whoIsHere()
    clearTimeout(leaving)
    if (shown === null || shown === now) return
    if (now !== null) return loadAnew()
    // A session that the backend ended is told to every tab, and each says why.
    if (localStorage.getItem(sessionKeys.signedOut)) leave('elsewhere')
    else leaving = setTimeout(leave, OWN_END, 'lost-elsewhere')
  })
}
