import type { GameInviteRequest, MatchReady } from '#core/records/games.ts'
import { segment } from '#core/text/segment.ts'

/** A challenge that waited for the network would come when nobody expects it any more. */
const NOW = { now: true }

export const sendInvite = (invite: GameInviteRequest) =>
  window.ApiUtils!.post('/api/games/findme/invite', invite, NOW)
export const acceptInvite = (id: number | string) =>
  window.ApiUtils!.post<Partial<MatchReady>>(`/api/games/findme/invites/${segment(id)}/accept`, {}, NOW)
