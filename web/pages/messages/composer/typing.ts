import { socket } from '../connection/connection.ts'
import { whenClosed } from '../of-conversation.ts'
import { state } from '../state.ts'

/** Milliseconds without a letter after which nobody types any more. */
const IDLE = 3000

/** Whom the person is typing to, as that one was told. */
let told: number | undefined
let idle: ReturnType<typeof setTimeout> | undefined

export function handleTyping() {
  const partner = state.selectedConversation?.other_user_id
  // Told after a break in the connection, it would no longer be true.
  if (!partner || !socket.value?.connected) return
  if (!told) socket.value.emit('typing', { recipient_id: partner })
  told = partner
  clearTimeout(idle)
  idle = setTimeout(endTyping, IDLE)
}

export function endTyping() {
  clearTimeout(idle)
  if (told && socket.value?.connected) socket.value.emit('stop_typing', { recipient_id: told })
  told = undefined
}
whenClosed(endTyping)
