import type { ChatGiftEntry, ChatMessage } from '../records/chat.ts'

/** The gifts that a message brings. */
export const giftsOf = ({ gifts, gift_data }: Pick<ChatMessage, 'gifts' | 'gift_data'>): ChatGiftEntry[] =>
  gifts?.length ? gifts : gift_data ? [gift_data] : []

/** What its writer has added to a gift. By itself, the message names the gift once more. */
export function giftCaption({ content, gifts, gift_data }: ChatMessage): string {
  const gift = gifts?.length === 1 ? gifts[0] : gift_data
  const caption = content?.trim() ?? ''
  return caption === `${gift?.item_emoji} ${gift?.item_name}`.trim() ? '' : caption
}
