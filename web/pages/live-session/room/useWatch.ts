import { computed, onScopeDispose, ref } from 'vue'
import type { LiveWatch } from '#core/globals/live.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { useReturn } from '#web/frame/useReturn.ts'
import type { Room } from './useRoom.ts'

interface Options {
  /** Asks the server. */
  hasEnded: () => Promise<boolean>
  onEnd: () => unknown
}

/** Watches over the connection to a room. Returns whether the page has to wait for it. */
export function useWatch(room: Room, { hasEnded, onEnd }: Options) {
  const { live_session_id } = room.session
  const isLeft = useIsLeft()
  const isLost = ref(false)
  let isOver = false
  let watch: LiveWatch | undefined

  function begin() {
    watch?.destroy()
    if (isLeft() || !window.LiveClient) return
    watch = new window.LiveClient({
      onReconnecting() {
        isLost.value = true
      },
      onReconnected() {
        isLost.value = false
      },
      onAutoResume: decide,
    })
    watch.start(live_session_id)
  }

  /** A connection that stays lost says nothing about the stream: it may go on without this page. */
  async function decide() {
    if (isOver || (await hasEnded())) {
      if (!isLeft()) onEnd()
    } else begin()
  }
  // Told before the watch hears of it.
  room.on('live:session_ended', () => {
    isOver = true
  })

  void room.connecting.then(begin)
  const stop = () => watch?.destroy()
  useWindowEvent('pagehide', stop)
  useReturn(begin)
  onScopeDispose(stop)

  return computed(() => isLost.value && !room.isConnected.value)
}
