import { readonly, ref, shallowRef } from 'vue'
import { useLater } from '#ui/useLater.ts'
import { useTimer } from '#ui/useTimer.ts'
import { readCount } from '#web/live/read-count.ts'
import type { Room } from '../room/useRoom.ts'

const BANNER_MS = 5000
/** Seconds in the spotlight, where the backend names none, and at most. */
const USUAL = 60
const LONGEST = 3600

/** What the host makes of paid requests, as everybody in the room sees it. */
export function useSpotlight(room: Room) {
  const later = useLater()
  const highlighted = ref('')
  const endBanner = useTimer(() => {
    highlighted.value = ''
  }, BANNER_MS)
  room.on('live:vip_request_accepted', ({ content }) => {
    highlighted.value = `VIP Request highlighted: ${content || ''}`
    endBanner.start()
  })

  /** Whose lines are gold for a while. */
  const gold = shallowRef<{ sender?: string; name: string } | null>(null)
  room.on('live:vip_chat_activated', told => {
    const mine = { sender: told.sender_profile_secure_id, name: told.sender_nickname || 'VIP' }
    gold.value = mine
    const seconds = Math.min(readCount(told.pin_duration_seconds) || USUAL, LONGEST)
    later(() => {
      // Unless somebody else has followed.
      if (gold.value === mine) gold.value = null
    }, seconds * 1000)
  })
  return { highlighted: readonly(highlighted), gold }
}
export type Spotlight = ReturnType<typeof useSpotlight>
