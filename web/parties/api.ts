/*
 * Sends the feedback on one party; its id passes through `segment` before entering the path.
 */
import type { PartyFeedback } from '#core/records/feedback.ts'
import { segment } from '#core/text/segment.ts'
import { directPost } from '../http/direct.ts'

export const sendPartyFeedback = (partyId: number | string, feedback: PartyFeedback) =>
  directPost(`/api/feedback/party/${segment(partyId)}`, feedback)
