import { isUnclear } from '../errors/unclear.ts'
import type { ScheduledMessage } from '../records/chat.ts'

type Wish = Pick<ScheduledMessage, 'content' | 'scheduled_at'>

interface Service<Sent, Reply> {
  /** Asks for the text to be sent at its time. */
  ask(wish: Sent): Promise<Reply>
  /** What waits there for the same person. */
  list(wish: Sent): Promise<ScheduledMessage[]>
}

/**
 * Has texts sent later, once each: the service doesn't know a second try from a second wish. Whenever an answer got
 * lost, its list tells whether the text is there.
 */
export function scheduleOnce<Sent extends Wish, Reply>({ ask, list }: Service<Sent, Reply>) {
  let isUnsure = false

  async function find(wish: Sent) {
    const time = Date.parse(wish.scheduled_at)
    const all = await list(wish)
    return all.find(
      ({ content, scheduled_at }) => content === wish.content && Date.parse(scheduled_at) === time,
    )
  }

  return async (wish: Sent): Promise<Reply | ScheduledMessage> => {
    // The first try may have come late.
    let known: Reply | ScheduledMessage | undefined = isUnsure ? await find(wish) : undefined
    try {
      known ??= await ask(wish)
    } catch (error) {
      isUnsure = isUnclear(error)
      known = isUnsure ? await find(wish).catch(() => undefined) : undefined
      if (!known) throw error
    }
    isUnsure = false
    return known
  }
}
