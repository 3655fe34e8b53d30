import type { ChatMessage } from '#core/records/chat.ts'

/** A message as one line of the list of conversations. */
export const formatLastMessagePreview = ({ content }: Readonly<ChatMessage>): string => content
