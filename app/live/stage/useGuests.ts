import { computed } from 'vue'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../../native/haptics.ts'
import type { LiveRooms } from '../useLiveRooms.ts'
import type { Viewers } from '../watch/useViewers.ts'
import { STAGE_SEATS } from './useStageInvites.ts'

/** What a host does about the people on the stage, and those who could be there. */
export function useGuests({ room, sheet, stage }: LiveRooms, viewers: Viewers) {
  const { acceptedGuests, openSeats, tell } = stage

  /** The only one there: somebody to give something to. */
  const single = computed(() =>
    room.value?.isHost && acceptedGuests.value.length === 1 ? acceptedGuests.value[0] : undefined,
  )

  function open() {
    if (!room.value) return
    if (!openSeats.value)
      return useToast().showOnce(`Stage is full (${STAGE_SEATS} / ${STAGE_SEATS})`, 'info')
    void viewers.load()
    sheet.value = 'guests'
  }
  const remove = (id: string) => tell('live:remove_guest', id)

  function sendHeart() {
    if (!single.value || !tell('live:thank_sender', single.value.profile_secure_id)) return
    void useHaptics().impact('medium')
  }
  return { single, open, remove, sendHeart }
}
