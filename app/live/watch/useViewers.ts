/*
 * Keeps the list of viewers for the room that the signed-in person hosts. It is emptied and read
 * anew when the room changes, read again when the server reports another count, and once more when
 * the sheet opens.
 */
import { readonly, ref, shallowReadonly, shallowRef, watch } from 'vue'
import { fetchViewers } from '#core/live/api.ts'
import type { LiveViewer } from '#core/records/live.ts'
import { useLater } from '#ui/useLater.ts'
import { useHaptics } from '../../native/haptics.ts'
import { useRoomEvent } from '../room/useRoomEvent.ts'
import type { LiveRooms } from '../useLiveRooms.ts'

/** Milliseconds after which a changed count has the list read again. */
const SETTLED = 1500

/** Who watches what the signed-in person hosts. */
export function useViewers({ room, sheet }: LiveRooms) {
  const viewers = shallowRef<LiveViewer[]>([])
  /** The last reading failed: the list may be old. */
  const hasFailed = ref(false)

  async function load() {
    const hosted = room.value
    if (!hosted?.isHost) return
    const reply = await fetchViewers(hosted.id).catch(() => undefined)
    // The room may have changed during the request; its answer must not fill the list of another
    // one.
    if (room.value !== hosted) return
    hasFailed.value = !reply
    if (reply) viewers.value = reply.viewers ?? []
  }
  watch(room, hosted => {
    viewers.value = []
    hasFailed.value = false
    if (!hosted?.isHost) return
    void load()
    hosted.run(() => {
      const later = useLater()
      let isPending = false
      useRoomEvent(hosted.id, 'live:viewer_count', () => {
        // The first change starts the wait and later ones join it: ten within a second lead to one
        // reading, 1.5 seconds after the first.
        if (isPending) return
        isPending = true
        later(() => {
          // Cleared before the reading, so a change that comes during it has the list read once
          // more.
          isPending = false
          void load()
        }, SETTLED)
      })
    })
  })

  function open() {
    void useHaptics().tap()
    void load()
    sheet.value = 'viewers'
  }
  return { viewers: shallowReadonly(viewers), hasFailed: readonly(hasFailed), load, open }
}
export type Viewers = ReturnType<typeof useViewers>
