import { computed, onMounted, onScopeDispose, readonly, ref } from 'vue'
import { shortText } from '#core/errors/short-text.ts'
import type { Connection, HeardEvents, Listener } from '#core/globals/realtime.ts'
import { isSameSession } from '#core/live/same-session.ts'
import { listen } from '#core/realtime/listen.ts'
import type { LiveNotice, LiveSession } from '#core/records/live.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { openOwnConnection } from '#web/realtime/own-connection.ts'
import { sharedConnection } from '#web/realtime/shared-connection.ts'

interface Options {
  /** As the page's address has it. */
  id: string
  session: LiveSession
  /** The connection is back: what was told meanwhile is missing. */
  onBack: () => unknown
}

/** The session's room. The page is in it as long as the calling component is there. */
export function useRoom({ id, session, onBack }: Options) {
  const isLeft = useIsLeft()
  const isConnected = ref(false)
  /** Why the person may not come in, in words for them. */
  const refusal = ref('')
  const isVerifiedGuest = ref(false)
  const isLive = computed(() => isConnected.value && !refusal.value)

  let connection: Connection | null = null
  let endOwn: (() => void) | undefined
  const connecting = connect().catch(error => console.error('[live-session] No connection:', error))
  async function connect() {
    const shared = await sharedConnection()
    if (isLeft()) return
    const own = shared ? undefined : openOwnConnection()
    endOwn = own?.end
    connection = shared ?? own?.connection ?? null
    window._spotlightSocket = connection
  }

  /** Listens as long as the calling component is there. What another room is told is dropped. */
  function on<Event extends keyof HeardEvents>(event: Event, listener: Listener<Event>) {
    const isGone = useIsLeft()
    const hear: Listener<Event> = payload => {
      if (!payload) return
      const { session_id } = payload as Partial<LiveNotice>
      if (session_id === undefined || isSameSession(session.live_session_id, session_id)) listener(payload)
    }
    void connecting.then(() => isGone() || connection?.on(event, hear))
    onScopeDispose(() => connection?.off(event, hear))
  }
  on('live:join_ack', ({ status, error, verified_guest }) => {
    const isRefused = status === 'rejected' || !!error
    refusal.value = isRefused ? shortText(error, 'This chat is closed to you.') : ''
    isVerifiedGuest.value = verified_guest === true
  })

  let stopListening: (() => void) | undefined
  // The parts of the page have begun to listen by then, so that none misses the first events.
  onMounted(async () => {
    await connecting
    if (!connection || isLeft()) return
    const join = () => {
      isConnected.value = true
      connection?.emit('live:join', { session_id: id })
    }
    stopListening = listen(connection, {
      // The server has forgotten who was in the room.
      connect() {
        join()
        void onBack()
      },
      disconnect() {
        isConnected.value = false
      },
    })
    if (connection.connected) join()
  })
  onScopeDispose(() => {
    stopListening?.()
    if (connection?.connected) connection.emit('live:leave', { session_id: id })
    endOwn?.()
    window._spotlightSocket = null
  })

  return {
    id,
    session,
    connecting,
    /** To send through, while that reaches the room: later, nobody would expect it any more. */
    connection: () => (isLive.value ? connection : null),
    isConnected: readonly(isConnected),
    isLive,
    refusal: readonly(refusal),
    isVerifiedGuest: readonly(isVerifiedGuest),
    on,
  }
}
export type Room = ReturnType<typeof useRoom>
