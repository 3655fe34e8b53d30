import { isDecided } from '../errors/unclear.ts'
import { atSessionEnd } from '../page/session-end.ts'
import type { ChatMessage } from '../records/chat.ts'
import { chatKeys } from '../storage/chat.ts'

/** Milliseconds for which the service keeps what was looked at once. */
const KEPT = 30_000
/** Milliseconds until the service is told once more, when it didn't answer or could not listen. */
const AGAIN = 20_000

/** What the app, or the site, gives them. */
interface Host {
  /** Who is signed in on this device. */
  whoIsHere(): number | string | null
  /** Tells the service of a look. */
  tell(messageId: number): Promise<unknown>
}
type MessageId = ChatMessage['id']

/**
 * Looks at what can be looked at once. The service deletes it soon after it has heard of the look. Until then this
 * device remembers, and acts as if it had.
 */
export function makeLooks({ whoIsHere, tell }: Host) {
  /** Milliseconds since the epoch, by message: also of what the service has heard of meanwhile. */
  let times = new Map<string, number>()
  atSessionEnd(() => {
    times = new Map()
  })
  const prefix = () => `${chatKeys.untoldLook}${whoIsHere()}:`
  const timeOf = (id: MessageId) =>
    times.get(String(id)) ?? Number(localStorage.getItem(prefix() + id) ?? Number.NaN)

  /** Keys of those that are told again in a while. */
  const waiting = new Set<string>()
  function sendLater(key: string, id: MessageId) {
    if (waiting.has(key)) return
    waiting.add(key)
    setTimeout(() => {
      waiting.delete(key)
      // It may have been told meanwhile, or its reader has left.
      if (key.startsWith(prefix()) && localStorage.getItem(key) !== null) void send(key, id)
    }, AGAIN)
  }
  async function send(key: string, id: MessageId): Promise<boolean> {
    try {
      await tell(Number(id))
    } catch (error) {
      if (!isDecided(error)) {
        // Without a network it waits for that.
        if (!Object(error).isOffline) sendLater(key, id)
        return false
      }
    }
    localStorage.removeItem(key)
    return true
  }

  return {
    /** Resolves with whether the service knows. Otherwise it is told later. */
    look(id: MessageId): Promise<boolean> {
      const key = prefix() + id
      const now = Date.now()
      times.set(String(id), now)
      try {
        localStorage.setItem(key, String(now))
      } catch {
        // Without storage it is known as long as the window.
      }
      return send(key, id)
    },
    wasLookedAt: (id: MessageId): boolean => timeOf(id) > 0,
    /** It would be gone, had the service heard of the look. */
    isSpent: (id: MessageId): boolean => timeOf(id) + KEPT < Date.now(),
    /** Tells of all looks that the service hasn't heard of. */
    tellLooks() {
      if (whoIsHere() === null) return
      const begin = prefix()
      for (const key of Object.keys(localStorage))
        if (key.startsWith(begin)) {
          const id = key.slice(begin.length)
          times.set(id, timeOf(id))
          void send(key, id)
        }
    },
  }
}
export type Looks = ReturnType<typeof makeLooks>
