import type { MessageSafetyAlert } from '#core/records/chat.ts'
import { segment } from '#core/text/segment.ts'

/** What was found suspicious in this person's messages, but for the given ones. */
export const fetchAlerts = (userId: number, dismissed: string[]) =>
  window.ApiUtils!.get<MessageSafetyAlert[]>(
    `/api/messages/safety-alerts/${segment(userId)}${dismissed.length ? `?dismissed_ids=${dismissed.map(segment)}` : ''}`,
  )
