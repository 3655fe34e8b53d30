/*
 * Handles what can be done with a person on the map: write, give, or invite to a game. All of it
 * works on the shared findme record, where one field holds the open person and another the one
 * being invited.
 */
import type { FindMeUser } from '#core/records/find-me.ts'
import type { GameId } from '#core/records/games.ts'
import { inviteToPlay } from '#web/find-me/invite.ts'
import { openChat } from '#web/find-me/open-chat.ts'
import { findme } from './state.ts'

export function closeFindmeModal() {
  findme.findmeModalUser = null
}
export function findmeSendMessage(user: FindMeUser) {
  openChat(user)
  closeFindmeModal()
}
export function findmeGift(user: FindMeUser) {
  openChat(user, 'gift')
  closeFindmeModal()
}

/** The list of games lies above the person's details. */
export function findmeInviteToPlay(user: FindMeUser) {
  if (user.profile_secure_id) findme.findmeInvitePickerUser = user
}
export function closeFindmeInvitePicker() {
  findme.findmeInvitePickerUser = null
  findme.findmeInvitePickerBusy = false
}

export async function sendFindmeGameInvite(gameId: GameId) {
  const invited = findme.findmeInvitePickerUser
  if (!invited?.profile_secure_id || findme.findmeInvitePickerBusy) return
  // Set before the first await, so a second press during the request stops at the check above.
  findme.findmeInvitePickerBusy = true
  const isSent = await inviteToPlay(invited.profile_secure_id, gameId)
  // Somebody else may be invited by now.
  if (findme.findmeInvitePickerUser !== invited) return
  // Freed on a refusal too: the list stays open and another game can be tried.
  findme.findmeInvitePickerBusy = false
  if (!isSent) return
  closeFindmeInvitePicker()
  if (findme.findmeModalUser === invited) closeFindmeModal()
}
