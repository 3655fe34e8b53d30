/*
 * Posts game challenges and their acceptance. Each post goes to challengeOnce or takeUpOnce
 * together with a function that fetches the matching invite list: sent ones for a challenge,
 * pending ones for an acceptance.
 */
import { challengeOnce, takeUpOnce } from '#core/games/challenge-once.ts'
import type { GameInviteAcceptReply, GameInviteRequest, GameInviteRow } from '#core/records/games.ts'
import { segment } from '#core/text/segment.ts'

/** A challenge that waited for the network would come when nobody expects it any more. */
const NOW = { now: true }

const ROOT = '/api/games/findme'

/**
 * Gives back a function, so the list is fetched only if the helper calls it; a null reply gives
 * undefined.
 */
const invites = (which: 'sent' | 'pending') => async () =>
  (await window.ApiUtils!.get<{ invites?: GameInviteRow[] } | null>(`${ROOT}/invites/${which}`))?.invites

export const sendInvite = (invite: GameInviteRequest) =>
  challengeOnce(invite, () => window.ApiUtils!.post(`${ROOT}/invite`, invite, NOW), invites('sent'))
export const acceptInvite = (id: number | string) =>
  takeUpOnce(
    id,
    () =>
      window.ApiUtils!.post<Partial<GameInviteAcceptReply>>(`${ROOT}/invites/${segment(id)}/accept`, {}, NOW),
    invites('pending'),
  )
