import { onScopeDispose, ref } from 'vue'
import { listen } from '#core/realtime/listen.ts'
import type { TypingNews } from '#core/records/chat.ts'
import { useSocket } from '../../realtime/useSocket.ts'

/** Milliseconds: how often the other side is told, and after which silence it hears that nobody types any more. */
const AGAIN = 2000
const IDLE = 2000
/** Milliseconds for which the other side's word counts. */
const SHOWN = 4000

/** Who of the two is typing. */
export function useTyping(otherUserId: string) {
  const socket = useSocket()
  const signal = { recipient_id: Number(otherUserId) }
  const isPartnerTyping = ref(false)
  let toldAt = Number.NEGATIVE_INFINITY
  let idle: ReturnType<typeof setTimeout> | undefined
  let fade: ReturnType<typeof setTimeout> | undefined

  function type() {
    // Told later, it would no longer be true.
    if (!socket.connected.value) return
    if (performance.now() - toldAt >= AGAIN) {
      socket.emit('typing', signal)
      toldAt = performance.now()
    }
    clearTimeout(idle)
    idle = setTimeout(stop, IDLE)
  }
  function stop() {
    clearTimeout(idle)
    toldAt = Number.NEGATIVE_INFINITY
    socket.emit('stop_typing', signal)
  }
  function hide() {
    clearTimeout(fade)
    isPartnerTyping.value = false
  }

  const isPartner = (news: TypingNews) => Number(news.user_id) === signal.recipient_id
  const stopListening = listen(socket, {
    user_typing(news) {
      if (!isPartner(news)) return
      clearTimeout(fade)
      fade = setTimeout(hide, SHOWN)
      isPartnerTyping.value = true
    },
    stop_typing: news => isPartner(news) && hide(),
  })
  onScopeDispose(() => {
    stopListening()
    hide()
    stop()
  })

  return { isPartnerTyping, type, stop, hide }
}
