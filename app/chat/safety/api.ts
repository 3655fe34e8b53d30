import type { MessageSafetyAlert } from '#core/records/chat.ts'
import { segment } from '#core/text/segment.ts'
import { useApi } from '../../session/useApi.ts'

const api = useApi()

/** What the backend finds suspicious in the messages of that person. */
export const fetchAlerts = (userId: string) =>
  api.get<MessageSafetyAlert[] | null>(`/api/messages/safety-alerts/${segment(userId)}`)

interface ModerationSettings {
  /** Whether the person wants to be told. */
  ai_moderation_enabled?: boolean
}
export const fetchModeration = () => api.get<ModerationSettings | null>('/api/messages/moderation-settings')
export const saveModeration = (settings: ModerationSettings) =>
  api.put('/api/messages/moderation-settings', settings)
