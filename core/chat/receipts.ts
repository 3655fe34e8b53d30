import type { ChatMessage, MessageStatus } from '../records/chat.ts'

/** What only the writer's device knows, then how far the backend has brought the message. */
const order: MessageStatus[] = ['sending', 'queued', 'failed', 'sent', 'delivered', 'read']

/** News of a message can overtake each other: it never goes back from "read". */
export function furthest(known?: MessageStatus, news?: MessageStatus): MessageStatus | undefined {
  if (!known || !news) return news ?? known
  const isStored = order.indexOf(known) >= order.indexOf('sent')
  return isStored && order.indexOf(news) < order.indexOf(known) ? known : news
}

/** Whether the writer has yet to learn that the message was seen. What can be looked at once has to be uncovered first. */
export const isUnread = (message: ChatMessage): boolean =>
  !message.is_mine &&
  !message.read_at &&
  message.status !== 'read' &&
  !(message.is_self_destruct && !message._revealed)
