import type { Connection } from '#core/globals/realtime.ts'
import type { GameInvite, MatchReady, VerificationResult } from '#core/records/realtime.ts'
import { gameKeys } from '#core/storage/games.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { storedToken } from '#web/session/tokens.ts'
import { isInFrame } from './frame.ts'
import { gameLabel, matchAddress } from './game-page.ts'
import type { SocketManager } from './manager.ts'

/** Milliseconds that a notice stays readable before the page changes. */
const READ_EXPIRY = 1500
const READ_MATCH = 800

/** Window events are heard at once: whoever listens has answered when this returns. */
const tell = (name: keyof WindowEventMap, detail?: unknown) =>
  window.dispatchEvent(new CustomEvent(name, { detail }))
const notice = (text: string) => window.ToastUtils?.showOnce(text, 'info')

/** What every page does about events of the backend. Comes before all other listeners of the connection. */
export function onServerEvents(manager: SocketManager, connection: Connection) {
  connection.on('token_expired', () => {
    if (manager.isOutdated()) return void manager.initialize()
    console.warn('[GlobalSocket] The session has expired')
    connection.disconnect()
    tell('lu:token-expired')
    window.ToastUtils?.showToast('Your session has expired. Please log in again.', 'error')
    // The app has signed out by now; leaving the page would take away what is typed on its sign-in screen.
    if (window.__LU_MOBILE_SPA__) return
    const expired = storedToken()
    setTimeout(() => {
      const token = storedToken()
      // Somebody has signed in meanwhile.
      if (token && token !== expired) void manager.initialize()
      else signOut()
    }, READ_EXPIRY)
  })

  connection.on('session_invalidated', () => {
    // A sign-in through a provider ends the earlier session before its own token arrives.
    if (window.ApiUtils?.isAuthHandoffInFlight())
      return console.debug('[GlobalSocket] The session was replaced by the sign-in under way')
    if (manager.isOutdated()) return void manager.initialize()
    console.warn('[GlobalSocket] The account was signed in elsewhere')
    connection.disconnect()
    window.ApiUtils?._handleAuthFailure('Session expired - logged in elsewhere')
    tell('lu:token-expired')
  })

  manager._vrPendingData = null
  connection.on('verification_result', (verdict: VerificationResult) => {
    if (window._verificationPageActive || window.__LU_MOBILE_SPA__) return
    if (window.VerificationResultModal) window.VerificationResultModal.show(verdict)
    else showWhenLoaded(manager, verdict)
  })

  connection.on('game_invite', (invite: GameInvite) => {
    tell('games:invite', invite)
    // The app may be set to move the phone instead.
    if (!window.__LU_MOBILE_SPA__) window.SoundUtils?.playGameInvite()
    const game = invite?.game_label || invite?.game || 'a game'
    notice(`🎮 ${invite?.from || 'Someone'} invited you to play ${game}!`)
  })
  connection.on('game_invite_cancelled', invite => tell('games:invite-cancelled', invite))
  connection.on('game_nudge', nudge => {
    tell('games:nudge', nudge)
    const game = nudge?.game_label || 'a game'
    notice(`🎮 ${nudge?.from || 'Someone'} nudged you: "${game}" challenge is waiting!`)
  })
  connection.on('game_invite_declined', invite => {
    tell('games:invite-declined', invite)
    notice(`🎮 ${invite?.declined_by || 'Someone'} declined your game challenge.`)
  })

  connection.on('match_declined', match => tell('lu:game-match-declined', match))
  connection.on('match_ready', (match: MatchReady) => {
    if (!match?.match_id || !match.game) return
    tell('lu:game-match-ready', match)
    const isOthers =
      isInFrame() || window.__LU_MOBILE_SPA__ || window.__LU_QM_HANDLED_MATCH__ === match.match_id
    if (!isOthers) openMatch(match)
  })
}

function signOut() {
  if (window.AuthUtils) return window.AuthUtils.logout()
  localStorage.removeItem(sessionKeys.accessToken)
  localStorage.removeItem(sessionKeys.oldToken)
  location.href = '/login'
}

const DIALOG_SCRIPT = 'vr-modal-script'

/** The dialog comes with the first verdict. Of those that arrive until it is there, the newest is shown. */
async function showWhenLoaded(manager: SocketManager, verdict: VerificationResult) {
  manager._vrPendingData = verdict
  if (document.getElementById(DIALOG_SCRIPT)) return
  const sheet = document.createElement('link')
  Object.assign(sheet, { rel: 'stylesheet', href: '/css/verification-result-modal.css' })
  document.head.append(sheet)
  await manager
    ._injectScript('/js/shared/components/verification-result-modal.js', DIALOG_SCRIPT)
    .catch(() => {})
  if (!window.VerificationResultModal || !manager._vrPendingData) return
  window.VerificationResultModal.show(manager._vrPendingData)
  manager._vrPendingData = null
}

function openMatch(match: MatchReady) {
  const address = matchAddress(match)
  if (!address) return console.warn('[GlobalSocket] match_ready: unknown game id', match.game)
  window.ToastUtils?.showOnce(`Match found! Playing ${gameLabel(match.game)}`, 'success')
  // One tab enters, the visible one first: a second would take its place there, and end the match by closing.
  const enter = () => {
    if (localStorage.getItem(gameKeys.enteredMatch) === match.match_id) return
    location.href = address
    localStorage.setItem(gameKeys.enteredMatch, match.match_id)
  }
  setTimeout(enter, document.hidden ? 2 * READ_MATCH : READ_MATCH)
}
