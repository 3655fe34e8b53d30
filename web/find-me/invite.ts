import { shortText } from '#core/errors/short-text.ts'
import { failureText } from '#core/errors/unclear.ts'
import { gameIds, games } from '#core/games/games.ts'
import { challenge } from '#core/games/own-challenges.ts'
import type { GameId } from '#core/records/games.ts'

/** Letters. */
const LONGEST_TEXT = 100

/** Invites somebody to a game at once and says how that went. */
export async function inviteToPlay(id: string, game: GameId): Promise<boolean> {
  try {
    const reply = await challenge({ invited_profile_secure_id: id, game_name: game })
    window.ToastUtils?.show(shortText(reply?.message, 'Invitation sent!', LONGEST_TEXT), 'success')
    return true
  } catch (error) {
    console.warn('[FindMe] Invite failed:', error)
    const otherwise = Object(error).status ? 'Invite failed' : 'Failed to send invitation'
    window.ToastUtils?.show(failureText(error, otherwise, LONGEST_TEXT), 'error')
    return false
  }
}

/** What people can be invited to, in the order shown. Some games go by another sign elsewhere. */
export const findmeGameOptions: readonly { id: GameId; name: string; emoji: string }[] = gameIds.flatMap(
  id => {
    const { name, findMe: emoji } = games[id]
    return emoji ? [{ id, name, emoji }] : []
  },
)
