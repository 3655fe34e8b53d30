import type { MessageStatus } from '#core/records/chat.ts'

const titles: Partial<Record<MessageStatus, string>> = {
  sending: 'Sending...',
  sent: 'Sent',
  delivered: 'Delivered',
  read: 'Read',
  failed: 'Failed to send — tap to retry',
}
export const getStatusTitle = (status: MessageStatus): string => titles[status] ?? 'Unknown'
