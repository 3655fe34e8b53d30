import { service } from '#core/page/service.ts'
import type { ChatRiskContext, MessageSafetyAlert } from '#core/records/chat.ts'
import { segment } from '#core/text/segment.ts'

/** What was found suspicious in this person's messages, but for the given ones. */
export const fetchAlerts = (userId: number, dismissed: string[]) =>
  service.get<MessageSafetyAlert[]>(
    `/api/messages/safety-alerts/${segment(userId)}${dismissed.length ? `?dismissed_ids=${dismissed.map(segment)}` : ''}`,
  )

interface ModerationSettings {
  /** Whether the person wants to be told. */
  ai_moderation_enabled: boolean
}
const moderation = '/api/messages/moderation-settings'
export const fetchModeration = () => service.get<ModerationSettings>(moderation)
export const saveModeration = (settings: ModerationSettings) => service.put(moderation, settings)

export const fetchRiskContext = (userId: number) =>
  service.get<ChatRiskContext>(`/api/education/chat-context/${segment(userId)}`)
