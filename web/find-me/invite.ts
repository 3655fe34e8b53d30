import { gameIds, games } from '#core/games/games.ts'
import type { GameId } from '#core/records/games.ts'
import { sendGameInvite } from './api.ts'

/** Letters. */
const LONGEST_TEXT = 100

/** Invites somebody to a game at once and says how that went. */
export async function inviteToPlay(id: string, game: GameId): Promise<boolean> {
  try {
    const reply = await sendGameInvite(id, game)
    const { message, detail }: { message?: unknown; detail?: unknown } = (await reply.json()) ?? {}
    const told = [message, detail].find(
      (text): text is string => typeof text === 'string' && !!text && text.length <= LONGEST_TEXT,
    )
    const text = told ?? (reply.ok ? 'Invitation sent!' : 'Invite failed')
    window.ToastUtils?.show(text, reply.ok ? 'success' : 'error')
    return reply.ok
  } catch (error) {
    console.warn('[FindMe] Invite failed:', error)
    window.ToastUtils?.show('Failed to send invitation', 'error')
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
