/*
 * Words a message's delivery status, as a title and as the text where its time would stand.
 */
import type { ChatMessage, MessageStatus } from '#core/records/chat.ts'
import { formatScheduledTime } from '#ui/time.ts'
import { formatMessageTime } from './times.ts'

/**
 * A status without an entry, such as 'scheduled', gets "Unknown" from `getStatusTitle`.
 */
const titles: Partial<Record<MessageStatus, string>> = {
  sending: 'Sending...',
  queued: 'Goes out once there is a connection',
  sent: 'Sent',
  delivered: 'Delivered',
  read: 'Read',
  failed: 'Failed to send — tap to retry',
}
export const getStatusTitle = (status: MessageStatus): string => titles[status] ?? 'Unknown'

/** What stands in the place of a message's time. */
export function timeText({ status, created_at }: Pick<ChatMessage, 'status' | 'created_at'>): string {
  // A failed message shows what to do, not when it was written.
  if (status === 'failed') return 'Tap to retry'
  return status === 'scheduled' ? formatScheduledTime(created_at) : formatMessageTime(created_at)
}
