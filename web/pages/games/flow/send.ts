/*
 * Sends the challenge that `flow` describes and tells how it went. `opening` is noted before the
 * request, so that a late answer still shows its toast but changes no flow opened since.
 */
import { failureText } from '#core/errors/unclear.ts'
import { nameOf } from '#core/games/opponent.ts'
import { sendInvite } from '#core/games/own-games.ts'
import { useToast } from '#ui/useToast.ts'
import { closeChallengeFlow, flow } from './flow.ts'

export async function cfSendInvite() {
  const { cfOpponent: person, cfGame: game, cfSending, opening } = flow
  const to = person?.profile_secure_id
  if (!to || !game || cfSending) return
  const message = flow.cfMessage.trim()
  flow.cfSending = true
  try {
    // Spreading an empty string adds no key, so a blank message is left out.
    await sendInvite({ invited_profile_secure_id: to, game_name: game.id, ...(message && { message }) })
    useToast().show(`Challenge sent to ${nameOf(person) || 'them'}!`, 'success')
    if (opening === flow.opening) closeChallengeFlow()
  } catch (error) {
    useToast().show(failureText(error, 'Failed to send challenge'), 'error')
  } finally {
    if (opening === flow.opening) flow.cfSending = false
  }
}
