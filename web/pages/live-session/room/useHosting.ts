import { onScopeDispose, ref, watch } from 'vue'
import { endSession } from '#core/live/api.ts'
import { useToast } from '#ui/useToast.ts'
import { askFirst } from '#web/modal/ask-first.ts'
import type { Room } from './useRoom.ts'

/** Milliseconds. The backend ends the stream of a host who says nothing, and lets nobody in meanwhile. */
const BEAT = 30_000

interface Options {
  /** Asks the server. */
  hasEnded: () => Promise<boolean>
  onEnd: () => unknown
}

/** For the host: their open page keeps the stream alive while they aren't in the app yet, and can end it. */
export function useHosting(room: Room, { hasEnded, onEnd }: Options) {
  const { show } = useToast()
  const isEnding = ref(false)

  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(timer)
  const beat = () => room.connection()?.emit('live:host_heartbeat', { session_id: room.id })
  watch(
    room.isLive,
    isLive => {
      stop()
      if (!isLive) return
      beat()
      timer = setInterval(beat, BEAT)
    },
    { immediate: true },
  )
  onScopeDispose(stop)

  async function endStream() {
    if (!(await askFirst('End your stream for everybody?', undefined, { confirmText: 'End stream' }))) return
    isEnding.value = true
    try {
      await endSession(room.id)
      onEnd()
    } catch {
      // The answer may have got lost, or another device was quicker. Ending it twice does no harm.
      if (await hasEnded()) onEnd()
      else show('No answer yet. Try again to be sure that your stream has ended.', 'error')
    }
    isEnding.value = false
  }
  return { isEnding, endStream }
}
