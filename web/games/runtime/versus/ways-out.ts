import { gameFolders } from '#core/games/pages.ts'
import type { GameToAppMessage } from '#core/globals/games.ts'
import { storedToken } from '#web/session/tokens.ts'
import { sendInvite } from '../../api.ts'
import type { Peer } from './peer.ts'

/** Milliseconds that a rematch may take, a refresh of the session included. */
const REMATCH_LIMIT = 10_000

const tellHost = (message: GameToAppMessage) => window.parent.postMessage(message, location.origin)

/** The app takes its player back to its games; on the web the hub page opens. */
export function goToGames() {
  if (window.parent !== window) tellHost({ type: 'navigate', target: 'games' })
  else location.assign('/games/')
}

export function openChat({ secureId }: Peer) {
  if (!secureId) return
  if (window.__LU_MOBILE_SPA__)
    try {
      return tellHost({ type: 'navigate', target: 'chat', profile_secure_id: secureId })
    } catch {}
  location.assign(`/messages/?with=${encodeURIComponent(secureId)}`)
}

/** The game whose page this is; it goes by the page's folder. */
export function gameOfPage(path = location.pathname): string {
  const folder = /\/games\/([^/]+)\//.exec(path)?.[1] ?? ''
  return Object.entries(gameFolders).find(([, each]) => each === folder)?.[0] ?? folder
}

async function challenge(peer: Peer, signal: AbortSignal): Promise<boolean> {
  const game = gameOfPage()
  if (!game || !peer.secureId) return false
  // A match can outlast the token that it began with.
  if (window.AuthUtils?.isTokenValid(storedToken()) === false) await window.ApiUtils?.refreshToken()
  return (await sendInvite({ invited_profile_secure_id: peer.secureId, game_name: game }, signal)).ok
}

export async function rematch(peer: Peer) {
  const signal = AbortSignal.timeout(REMATCH_LIMIT)
  // Some phones' web views ignore an abort.
  const tooLate = new Promise<false>(end => signal.addEventListener('abort', () => end(false)))
  const sent = await Promise.race([challenge(peer, signal), tooLate]).catch(() => false)
  const toasts = window.ToastUtils
  const show = toasts?.showToast ?? toasts?.show
  if (sent) show?.call(toasts, `Rematch sent to ${peer.name}!`, 'success')
  else show?.call(toasts, 'Could not send rematch', 'error')
  setTimeout(goToGames, 800)
}
