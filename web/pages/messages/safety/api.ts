import type { BlockedUser, BlockRequest } from '#core/records/blocks.ts'
import type { ChatRiskContext, MessageSafetyAlert } from '#core/records/chat.ts'
import { segment } from '#core/text/segment.ts'

/** What was found suspicious in this person's messages, but for the given ones. */
export const fetchAlerts = (userId: number, dismissed: string[]) =>
  window.ApiUtils!.get<MessageSafetyAlert[]>(
    `/api/messages/safety-alerts/${segment(userId)}${dismissed.length ? `?dismissed_ids=${dismissed.map(segment)}` : ''}`,
  )

interface ModerationSettings {
  /** Whether the person wants to be told. */
  ai_moderation_enabled: boolean
}
const moderation = '/api/messages/moderation-settings'
export const fetchModeration = () => window.ApiUtils!.get<ModerationSettings>(moderation)
export const saveModeration = (settings: ModerationSettings) =>
  window.ApiUtils!.put(moderation, settings, { now: true })

export const fetchRiskContext = (userId: number) =>
  window.ApiUtils!.get<ChatRiskContext>(`/api/education/chat-context/${segment(userId)}`)

export const fetchBlockedUsers = () => window.ApiUtils!.get<BlockedUser[] | null>('/api/block')
export const blockUser = (request: BlockRequest) =>
  window.ApiUtils!.post('/api/block', request, { now: true })
export const unblockUser = (profileSecureId: string) =>
  window.ApiUtils!.delete(`/api/block/${segment(profileSecureId)}`, { now: true })
