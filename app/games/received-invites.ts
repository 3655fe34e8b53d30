import type { GameInviteRow } from '#core/records/games.ts'
import { useApi } from '../session/useApi.ts'

export async function fetchReceived(): Promise<GameInviteRow[]> {
  const reply = await useApi().get<{ invites?: GameInviteRow[] }>('/api/games/findme/invites/pending')
  return reply.invites ?? []
}

/** How many challenges wait for an answer; 0 when nobody knows. Apart from the rest, since the tab bar needs only this. */
export const fetchBadgeCount = (): Promise<number> =>
  fetchReceived().then(
    invites => invites.filter(({ status }) => status === 'pending').length,
    () => 0,
  )
