import { shallowRef } from 'vue'
import { conversationEvents } from '#core/chat/own-conversations.ts'
import type { Connection } from '#core/globals/realtime.ts'
import { listen } from '#core/realtime/listen.ts'
import { sharedConnection } from '#web/realtime/shared-connection.ts'
import { storedToken } from '#web/session/tokens.ts'
import { listeners } from './events.ts'
import { openConnection } from './own-connection.ts'

/** What the page hears and sends through; chosen once. It may be down: it comes back by itself. */
export const socket = shallowRef<Connection | null>(null)

let letGo: (() => void) | undefined

/** Before any data is asked for, so that nothing is missed that happens meanwhile. Never rejects. */
export async function initializeMessaging() {
  if (!storedToken()) return
  try {
    const shared = await sharedConnection()
    const own = shared ? undefined : openConnection()
    const connection = shared ?? own?.connection
    if (!connection) return
    const ends = [listeners, conversationEvents].map(each => listen(connection, each))
    letGo = () => {
      for (const end of ends) end()
      own?.end()
    }
    socket.value = connection
  } catch (error) {
    console.error('Error initializing messaging:', error)
  }
}

/** Other listeners of a shared connection stay. */
export function leaveMessaging() {
  letGo?.()
  letGo = undefined
}
