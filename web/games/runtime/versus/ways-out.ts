import { unclearOr } from '#core/errors/unclear.ts'
import { challenge } from '#core/games/own-challenges.ts'
import { gamePages, isGameId } from '#core/games/pages.ts'
import { within } from '#core/time/within.ts'
import { leaveNotice } from '#web/toast/left-notice.ts'
import { enterMatch } from '../../game-page.ts'
import { tellApp } from '../../kit/app.ts'
import type { Peer } from './peer.ts'

/** Milliseconds that a rematch may take, a refresh of the session included. */
const REMATCH_LIMIT = 10_000

/** The app takes its player back to its games; on the web the hub page opens. */
export function goToGames() {
  if (window.parent !== window) tellApp({ type: 'navigate', target: 'games' })
  else location.assign('/games/')
}

/** Whoever has seen the result and goes on from it needs no other one. */
const goOn = () => tellApp({ type: 'match', is: 'settled' })

export function leaveResult() {
  goOn()
  goToGames()
}

export function openChat({ secureId }: Peer) {
  if (!secureId) return
  goOn()
  if (window.parent !== window) tellApp({ type: 'navigate', target: 'chat', profile_secure_id: secureId })
  else location.assign(`/messages/?with=${encodeURIComponent(secureId)}`)
}

/** The game whose page this is; it goes by the page's folder. */
export function gameOfPage(path = location.pathname): string {
  const folder = /\/games\/([^/]+)\//.exec(path)?.[1] ?? ''
  return Object.entries(gamePages).find(([, each]) => each.folder === folder)?.[0] ?? folder
}

async function challengeAgain({ secureId }: Peer) {
  const game = gameOfPage()
  if (!isGameId(game) || !secureId) throw new Error('Nobody to challenge')
  const { match_id } = await challenge({ invited_profile_secure_id: secureId, game_name: game })
  return match_id ? { match_id, game } : undefined
}

export async function rematch(peer: Peer) {
  goOn()
  // This page plays its match no more: it may be led to the next one without being asked.
  history.replaceState(history.state, '', location.pathname)
  const taken = new Promise<Event>(hear => addEventListener('lu:game-match-ready', hear, { once: true }))
  const tooLate = new Promise<never>((_, end) => setTimeout(end, REMATCH_LIMIT, { isTimeout: true }))
  const isInApp = window.parent !== window
  let news: Parameters<typeof leaveNotice>
  try {
    const match = await Promise.race([challengeAgain(peer), tooLate])
    // They want another one, too. The app opens it by itself.
    if (match && !isInApp) return void enterMatch(match)
    news = [`Rematch sent to ${peer.name}!`, 'success']
  } catch (error) {
    news = [unclearOr(error, 'Could not send rematch'), 'error']
  }
  if (isInApp) (window.parent as Window).ToastUtils?.show(...news)
  // Taken up at once, its match opens by itself.
  if (await within(800, taken)) return
  if (!isInApp) leaveNotice(...news)
  goToGames()
}
