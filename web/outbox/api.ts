import type { InteractionReply, ProfileInteraction } from '#core/records/people.ts'

// What waits for the network waits in the outbox, where it outlives the page.
const NOW = { now: true }

export const sendInteraction = (interaction: ProfileInteraction) =>
  window.ApiUtils!.post<InteractionReply | null>('/api/search/interaction', interaction, NOW)
export const markRead = (message_ids: number[]) =>
  window.ApiUtils!.post('/api/messages/mark-read', { message_ids }, NOW)
