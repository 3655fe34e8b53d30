import type { ChatMessage, MessageReaction } from '#core/records/chat.ts'

export interface ReactionChip {
  emoji: string
  count: number
  /** The signed-in person gave it. */
  isOwn: boolean
}

/** The reactions to a message as they are shown. Old ones come as bare emoji, which name nobody. */
export function reactionChips(
  reactions: ChatMessage['reactions'],
  me: number | string | null,
): ReactionChip[] {
  const list = Array.isArray(reactions) ? reactions : []
  if (list[0] && typeof list[0] === 'object')
    return (list as MessageReaction[]).map(({ emoji, count = 1, user_ids }) => ({
      emoji,
      count,
      isOwn: me !== null && !!user_ids?.some(id => String(id) === String(me)),
    }))
  const counts = new Map<string, number>()
  for (const emoji of list as string[]) counts.set(emoji, (counts.get(emoji) ?? 0) + 1)
  return [...counts].map(([emoji, count]) => ({ emoji, count, isOwn: false }))
}
