import type { ChatMessage } from '../records/chat.ts'

/**
 * The writer's own copy of a file doesn't tell of which one it is, and comes before the reply: for the time of an upload
 * it waits, or the file would stand there twice for a moment.
 */
export function heldCopies() {
  const held: (() => unknown)[] = []
  let uploads = 0
  return {
    async during<T>(upload: () => Promise<T>): Promise<T> {
      uploads++
      try {
        return await upload()
      } finally {
        uploads--
        if (!uploads) for (const run of held.splice(0)) run()
      }
    },
    /** Tells whether this own message has to wait. */
    hold({ client_id }: ChatMessage, run: () => unknown): boolean {
      if (!uploads || client_id) return false
      held.push(run)
      return true
    },
  }
}
