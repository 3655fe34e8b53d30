/*
 * Challenges the partner of the open conversation to a game, takes up a challenge from a message,
 * and words what became of one. Sending runs under the partner's user id, then closes the games
 * and reloads the thread. Taking up marks the message first, then leads to the match or takes the
 * mark back. Errors from both requests end here in a dialog or a toast, so callers get no
 * rejection from them.
 */
import { challengeOf } from '#core/chat/challenge.ts'
import { failureText } from '#core/errors/unclear.ts'
import { gameIds, games } from '#core/games/games.ts'
import { challenge, takeUp } from '#core/games/own-challenges.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import type { ChatMessage } from '#core/records/chat.ts'
import type { GameId } from '#core/records/games.ts'
import { segment } from '#core/text/segment.ts'
import { underWay } from '#ui/under-way.ts'
import { useToast } from '#ui/useToast.ts'
import { matchAddress } from '#web/games/game-page.ts'
import type { Partner } from '../composer/drafts.ts'
import { ofConversation } from '../of-conversation.ts'
import { isOpen, state } from '../state.ts'
import { loadMessages } from '../timeline/load.ts'
import { changeMessage, findMessage } from '../timeline/messages.ts'

export interface GameChoice {
  id: GameId
  label: string
  emoji: string
}
/**
 * The number by which a game is sorted among the choices; without one it is 0, which the filter
 * drops as falsy.
 */
const placeOf = (id: GameId) => games[id].chat || 0
/**
 * The filter makes a new array, so sorting it leaves the shared gameIds in their order.
 */
export const gameChoices: readonly GameChoice[] = gameIds
  .filter(placeOf)
  .sort((a, b) => placeOf(a) - placeOf(b))
  .map(id => ({ id, label: games[id].label, emoji: games[id].emoji }))

export const picker = ofConversation(() => ({ gamePickerOpen: false }))
export const openGamePicker = () => {
  picker.gamePickerOpen = true
}

/** By whom they are for. */
const challenges = underWay<Partner['other_user_id']>()
/**
 * Asks by partner, so a challenge on its way to one person doesn't show as being sent in another's
 * conversation.
 */
export const isSendingInvite = () => challenges.has(state.selectedConversation?.other_user_id)

/**
 * Nobody waits for the dialog, and the empty catch keeps its failure from becoming an unhandled
 * rejection.
 */
const tell = (error: unknown, otherwise: string) =>
  void window.DialogUtils?.error(failureText(error, otherwise)).catch(() => {})

/** Challenges the person whose conversation is open. */
export async function sendGameInvite({ id }: GameChoice) {
  // Kept before the wait, since another conversation may be open when the answer comes.
  const partner = state.selectedConversation
  if (partner) await challenges.run(partner.other_user_id, () => sendTo(partner, id))
}
async function sendTo(partner: Partner, id: GameId) {
  try {
    await challenge({
      invited_profile_secure_id: partner.other_profile_secure_id,
      game_name: id,
      via_chat: true,
    })
    // The picker's state belongs to whichever conversation is open now, so it is closed only if
    // that is still the one challenged.
    if (isOpen(partner.other_user_id)) picker.gamePickerOpen = false
    await loadMessages(partner.other_user_id)
  } catch (error) {
    tell(error, 'Could not send the game invite')
  }
}

/** Takes up a challenge and leads to its match. */
export async function acceptGameInvite({ id }: Pick<ChatMessage, 'id'>) {
  const message = findMessage(id)
  const card = message && challengeOf(message)
  if (!card || message._gameAccepted) return
  // Set before the request, so that a second press returns at the check above while the first
  // waits.
  changeMessage(id, { _gameAccepted: true })
  try {
    // The card's game is used when the reply leaves the game out: { match_id: 'm1' } on a card for
    // lines still leads to a lines match. A null would not be replaced.
    const { game = card.game_id, match_id } = await takeUp(card.invite_id)
    if (game && match_id)
      location.href =
        matchAddress({ game, match_id }) ?? `/games/${segment(game)}/?match=${encodeURIComponent(match_id)}`
  } catch (error) {
    // Whatever the failure was, the mark goes, so the message can be pressed again.
    changeMessage(id, { _gameAccepted: false })
    if ((error as ApiErrorShape).status === 404) {
      changeMessage(id, { game_invite_status: 'expired' })
      useToast().show('This game invite is no longer available', 'info')
    } else tell(error, 'Invite is no longer available')
  }
}

/** What became of a challenge; nothing while it waits for an answer. */
export const gameInviteStatusLabel = ({ game_invite_status }: Readonly<ChatMessage>): string =>
  ({
    accepted: 'Accepted ✓',
    completed: 'Accepted ✓',
    declined: 'Declined',
    expired: 'Expired',
    pending: '',
  })[game_invite_status ?? 'pending'] ?? ''
