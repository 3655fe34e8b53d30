/*
 * Sends a guest's steps to the service and returns the replies as they come, with failures left to
 * the caller.
 */
import type { Party, PartyCheckinReply, PartyJoinReply } from '#core/records/parties.ts'
import { segment } from '#core/text/segment.ts'
import { ask } from '../ask.ts'

type PartyId = Party['party_id']
/** Any part of a reply may be missing. */
export type JoinAnswer = { request?: Partial<PartyJoinReply['request']> } | null

export const askToJoin = (party_id: PartyId) =>
  ask<JoinAnswer>('POST', '/api/party/join-request', { party_id, message: null })
export const sendEntryGift = (party_id: PartyId) =>
  ask<JoinAnswer>('POST', '/api/party/pay-entry-gift', { party_id })
/**
 * The id is part of the path here and goes through `segment`; the other calls carry it in the
 * body.
 */
export const leave = (id: PartyId) => ask('POST', `/api/party/leave/${segment(id)}`)
export const checkIn = (party_id: PartyId, { latitude, longitude }: GeolocationCoordinates) =>
  ask<PartyCheckinReply | null>('POST', '/api/party/checkin', { party_id, latitude, longitude })
