/*
 * Posts a profile interaction and read marks to the service, and hands the pending reply of each
 * call back.
 */
import { service } from '#core/page/service.ts'
import type { InteractionReply, ProfileInteraction } from '#core/records/people.ts'

export const sendInteraction = (interaction: ProfileInteraction) =>
  service.post<InteractionReply | null>('/api/search/interaction', interaction)
export const markRead = (message_ids: number[]) => service.post('/api/messages/mark-read', { message_ids })
