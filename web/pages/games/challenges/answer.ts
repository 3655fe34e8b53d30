/*
 * Answers received challenges, accepting or declining them by id, and turns failures into toasts.
 * Each answer runs through a tracker keyed by the challenge's id. An accepted challenge leads on
 * to its match after a short celebration.
 */
import { failureText } from '#core/errors/unclear.ts'
import type { ReceivedRow } from '#core/games/challenge-rows.ts'
import * as own from '#core/games/own-games.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { underWay } from '#ui/under-way.ts'
import { useToast } from '#ui/useToast.ts'
import { enterMatch } from '#web/games/game-page.ts'
import { canPlay, openGame } from '../games.ts'
import { burstConfetti } from './confetti.ts'

/** Milliseconds in which the confetti flies before the page changes. */
const CHEER = 800

/** By the challenge's id. */
export const accepting = underWay<number>()
export const declining = underWay<number>()

async function accept({ id, gameId }: ReceivedRow) {
  const { show } = useToast()
  try {
    const { match_id, game = gameId } = await own.acceptInvite(id)
    burstConfetti()
    // Without a match id there is nowhere to go, so the person stays on the page. The row's own
    // game serves when the answer names none.
    if (match_id) setTimeout(() => enterMatch({ match_id, game }), CHEER)
  } catch (error) {
    // A 404 means that the challenge is gone, which is news rather than an error.
    if ((error as ApiErrorShape).status === 404) show('This challenge is no longer available', 'info')
    else show(failureText(error, 'Could not accept the challenge'), 'error')
  }
}
export function acceptInvite(row: ReceivedRow) {
  const { id, gameId, matchId } = row
  // A row that already has a match needs no accepting: its game is opened directly.
  if (matchId) return openGame(gameId, matchId)
  if (canPlay(gameId)) return accepting.run(id, () => accept(row))
}

async function decline({ id }: ReceivedRow) {
  try {
    await own.declineInvite(id)
  } catch (error) {
    useToast().show(failureText(error, 'Could not decline the challenge'), 'error')
  }
}
export const declineInvite = (row: ReceivedRow) => declining.run(row.id, () => decline(row))
