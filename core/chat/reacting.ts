import type { ChatMessage, MessageReaction } from '../records/chat.ts'
import { hasReacted, reactionsOf, toggled } from './reactions.ts'

type Id = ChatMessage['id']
type Reply = { reactions?: MessageReaction[] } | null | undefined

interface Host {
  me(): number
  find(id: Id): Readonly<ChatMessage> | undefined
  show(id: Id, reactions: MessageReaction[]): void
  add(id: Id, emoji: string): Promise<Reply>
  remove(id: Id): Promise<Reply>
  /** Reads the thread anew: a lost answer or a refusal says nothing of what a message has now. */
  reload(): Promise<unknown>
  fail(error: unknown, isAdding: boolean): void
}

/** Reactions of one person. They show at once; the service hears of them one by one, and the last wish is what stays. */
export function reacting(host: Host) {
  const latest = new Map<string, Promise<Reply>>()
  /** What came of a message while its reader waited for an answer. */
  const news = new Map<string, MessageReaction[]>()

  async function toggle(id: Id, emoji: string) {
    const message = host.find(id)
    if (!message) return
    const reactions = reactionsOf(message)
    const isOwn = () =>
      reactionsOf(host.find(id) ?? { reactions: [] }).some(
        entry => entry.emoji === emoji && hasReacted(entry, host.me()),
      )
    const isAdding = !isOwn()
    host.show(id, toggled(reactions, emoji, host.me()))

    const key = String(id)
    const ask = () => (isAdding ? host.add(id, emoji) : host.remove(id))
    const mine = (latest.get(key) ?? Promise.resolve()).then(ask, ask)
    latest.set(key, mine)
    const isLast = () => latest.get(key) === mine
    try {
      const reply = await mine
      if (!isLast()) return
      if (Array.isArray(reply?.reactions)) host.show(id, reply.reactions)
      // Nobody can tell which of the two is newer.
      const heard = news.get(key)
      if (heard && JSON.stringify(heard) !== JSON.stringify(reply?.reactions)) void host.reload()
    } catch (error) {
      if (!isLast()) return
      latest.delete(key)
      const isRead = await host.reload()
      if (!isRead && isOwn() === isAdding)
        host.show(id, toggled(reactionsOf(host.find(id) ?? message), emoji, host.me()))
      if (isOwn() !== isAdding) host.fail(error, isAdding)
    } finally {
      if (isLast()) for (const known of [latest, news]) known.delete(key)
    }
  }

  return {
    toggle,
    /** The service tells what a message has. That may be older than what its reader has just chosen. */
    hear(id: Id, reactions: MessageReaction[]) {
      if (latest.has(String(id))) news.set(String(id), reactions)
      else host.show(id, reactions)
    },
  }
}
