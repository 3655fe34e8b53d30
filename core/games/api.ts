import { LATER, service } from '../page/service.ts'
import type { GameId, GameInviteAcceptReply, GameInviteRequest, GameInviteRow } from '../records/games.ts'
import type { QuickMatchEnqueueReply, QuickMatchHeartbeatReply } from '../records/quick-match.ts'
import { segment } from '../text/segment.ts'

const ROOT = '/api/games/findme'

const rows = (which: 'sent' | 'pending') => async (): Promise<GameInviteRow[]> =>
  (await service.get<{ invites?: GameInviteRow[] } | null>(`${ROOT}/invites/${which}`))?.invites ?? []
/** Those that are open: not answered yet, or accepted and not played to the end. */
export const fetchSent = rows('sent')
export const fetchReceived = rows('pending')
export const sendInvite = (invite: GameInviteRequest) =>
  service.post<{ message?: string } | null>(`${ROOT}/invite`, invite)
export const acceptInvite = (id: string | number) =>
  service.post<Partial<GameInviteAcceptReply> | null>(`${ROOT}/invites/${segment(id)}/accept`, {})

const QUEUE = `${ROOT}/quick-match`
/** Also changes a place that there is. */
export const enqueue = (game_ids: GameId[], preferred?: GameId | null) =>
  service.post<QuickMatchEnqueueReply>(`${QUEUE}/enqueue`, {
    game_ids,
    ...(preferred && { preferred_game_id: preferred }),
  })
export const heartbeat = () => service.post<QuickMatchHeartbeatReply>(`${QUEUE}/heartbeat`, {})

/** Whoever leaves a queue or a match often leaves the page, too. */
const LAST = { ...LATER, keepalive: true }
export const leaveQueue = (game_ids: GameId[]) => service.post(`${QUEUE}/cancel`, { game_ids }, LAST)
/** Sets the other player free at once. */
export const declineMatch = (match_id: string) => service.post(`${QUEUE}/decline`, { match_id }, LAST)
