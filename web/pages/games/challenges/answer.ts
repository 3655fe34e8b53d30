import { shallowReactive } from 'vue'
import { failureText, isUnclear } from '#core/errors/unclear.ts'
import type { ReceivedRow } from '#core/games/challenge-rows.ts'
import { takeUp } from '#core/games/own-challenges.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { useToast } from '#ui/useToast.ts'
import { enterMatch } from '#web/games/game-page.ts'
import * as api from '../api.ts'
import { canPlay, openGame } from '../games.ts'
import { burstConfetti } from './confetti.ts'
import { dropReceived, loadReceived } from './invites.ts'

/** Milliseconds in which the confetti flies before the page changes. */
const CHEER = 800

/** Challenges whose answer is on its way, and which one it is. */
export const answering = shallowReactive(new Map<number, 'accept' | 'decline'>())

/** Sends an answer, once. What is no longer there leaves the list, everything else stays in it until it is answered. */
async function answer<Reply>(
  { id }: ReceivedRow,
  how: 'accept' | 'decline',
  send: (id: number) => Promise<Reply>,
): Promise<Reply | undefined> {
  if (answering.has(id)) return
  answering.set(id, how)
  try {
    const reply = await send(id)
    dropReceived({ id })
    return reply
  } catch (error) {
    if ((error as ApiErrorShape).status === 404) {
      dropReceived({ id })
      if (how === 'accept') useToast().show('This challenge is no longer available', 'info')
      return
    }
    useToast().show(failureText(error, `Could not ${how} the challenge`), 'error')
    if (isUnclear(error)) void loadReceived()
  } finally {
    answering.delete(id)
  }
}

export async function acceptInvite(row: ReceivedRow) {
  const { gameId, matchId } = row
  if (matchId) return openGame(gameId, matchId)
  if (!canPlay(gameId)) return
  const reply = await answer(row, 'accept', takeUp)
  if (!reply) return
  burstConfetti()
  const { match_id, game = gameId } = reply
  if (match_id) setTimeout(() => enterMatch({ match_id, game }), CHEER)
}

export const declineInvite = (row: ReceivedRow) => answer(row, 'decline', api.declineInvite)
