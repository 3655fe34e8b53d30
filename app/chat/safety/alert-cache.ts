import { fetchAlerts } from '#core/chat/api.ts'
import { listen } from '#core/realtime/listen.ts'
import type { MessageSafetyAlert } from '#core/records/chat.ts'
import { useSocket } from '../../realtime/useSocket.ts'
import { shallowPersonal } from '../../session/personal.ts'
import { sameSession } from '../../session/same-session.ts'

/** Milliseconds for which an answer holds. */
const FRESH = 300_000

interface CachedAlerts {
  alerts: MessageSafetyAlert[]
  until: number
}
/** By the other person's id. */
const chatAlertCache = shallowPersonal(() => new Map<string, CachedAlerts>())

// A new one would be missing from what is kept, also when it comes while no chat is open.
listen(useSocket(), { message_safety_alert: () => chatAlertCache.value.clear() })

/** The alerts of a conversation, as the backend keeps them. None when they can't be read. */
export async function alertsWith(userId: string): Promise<MessageSafetyAlert[]> {
  const known = chatAlertCache.value.get(userId)
  const now = Date.now()
  if (known && known.until > now) return known.alerts
  const isSame = sameSession()
  try {
    const alerts = (await fetchAlerts(userId)) ?? []
    if (!isSame()) return []
    chatAlertCache.value.set(userId, { alerts, until: now + FRESH })
    return alerts
  } catch {
    return []
  }
}
