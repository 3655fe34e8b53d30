import { failureText, isUnclear } from '#core/errors/unclear.ts'
import { nameOf } from '#core/games/opponent.ts'
import type { GameInviteRequest } from '#core/records/games.ts'
import { useToast } from '#ui/useToast.ts'
import { fetchSent, sendInvite } from '../api.ts'
import { loadSent } from '../challenges/invites.ts'
import { closeChallengeFlow, flow } from './flow.ts'

/** An answer that gets lost doesn't say whether the challenge did, too: the list of sent ones knows. */
async function hasArrived({ invited_profile_secure_id: to, game_name }: GameInviteRequest) {
  const { invites = [] } = (await fetchSent().catch(() => null)) ?? {}
  return invites.some(
    row =>
      row.status === 'pending' &&
      (row.to_profile_secure_id || row.recipient_profile_secure_id) === to &&
      (row.game_id || row.game_name) === game_name,
  )
}

async function challenge(invite: GameInviteRequest) {
  try {
    await sendInvite(invite)
  } catch (error) {
    if (!isUnclear(error) || !(await hasArrived(invite))) throw error
  }
}

export async function cfSendInvite() {
  const { cfOpponent: person, cfGame: game, cfSending, opening } = flow
  const to = person?.profile_secure_id
  if (!to || !game || cfSending) return
  const message = flow.cfMessage.trim()
  flow.cfSending = true
  try {
    await challenge({ invited_profile_secure_id: to, game_name: game.id, ...(message && { message }) })
    useToast().show(`Challenge sent to ${nameOf(person) || 'them'}!`, 'success')
    if (opening === flow.opening) closeChallengeFlow()
    void loadSent()
  } catch (error) {
    useToast().show(failureText(error, 'Failed to send challenge'), 'error')
  } finally {
    if (opening === flow.opening) flow.cfSending = false
  }
}
