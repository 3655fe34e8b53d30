import type { ChatMessage, MessageReaction } from '../records/chat.ts'

/** One entry for each emoji. Older messages have bare emoji, of which nobody knows who gave them. */
export function reactionsOf({ reactions }: Pick<ChatMessage, 'reactions'>): MessageReaction[] {
  const all = new Map<string, MessageReaction>()
  for (const entry of reactions ?? []) {
    if (typeof entry !== 'string') all.set(entry.emoji, entry)
    else all.set(entry, { emoji: entry, count: (all.get(entry)?.count ?? 0) + 1, user_ids: [] })
  }
  return [...all.values()]
}

export const hasReacted = ({ user_ids }: MessageReaction, userId: number): boolean =>
  (user_ids ?? []).some(id => Number(id) === userId)

/** The reactions after somebody has added one, or taken it back. */
export function toggled(reactions: MessageReaction[], emoji: string, userId: number): MessageReaction[] {
  const known = reactions.find(entry => entry.emoji === emoji)
  if (!known) return [...reactions, { emoji, count: 1, user_ids: [userId] }]
  const others = (known.user_ids ?? []).filter(id => Number(id) !== userId)
  const changed = hasReacted(known, userId)
    ? { emoji, count: others.length, user_ids: others }
    : { emoji, count: (known.count ?? 1) + 1, user_ids: [...others, userId] }
  return reactions.map(entry => (entry === known ? changed : entry)).filter(entry => entry.count)
}
