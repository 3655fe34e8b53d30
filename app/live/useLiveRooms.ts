import { computed, onScopeDispose, ref, shallowRef } from 'vue'
import * as api from '#core/live/api.ts'
import type { LiveSession } from '#core/records/live.ts'
import { useToast } from '#ui/useToast.ts'
import { useSocket } from '../realtime/useSocket.ts'
import { useProfile } from '../session/useProfile.ts'
import { useMediaConnection } from './media/useMediaConnection.ts'
import { type LiveRoom, makeLiveRoom, type RoomRole } from './room/live-room.ts'
import { useStageInvites } from './stage/useStageInvites.ts'

/** What can be opened over a room. One at a time. */
export type RoomSheet = 'host-profile' | 'gifts' | 'viewers' | 'guests' | 'match-request'

/** Whom a viewer is reporting. */
export type ReportedHost = Pick<LiveSession, 'host_profile_secure_id' | 'host_nickname'>

/** The one room that the live screen can be in, its media connection and its stage. */
export function useLiveRooms() {
  const { profile } = useProfile()
  const room = shallowRef<LiveRoom | null>(null)
  const sheet = ref<RoomSheet | null>(null)
  /** Stays when the room closes: whoever is being reported could end it otherwise, and the report with it. */
  const reported = shallowRef<ReportedHost | null>(null)
  /** The signed-in person's `profile_secure_id`. */
  const me = computed(() => profile.value?.profile_secure_id)

  const media = useMediaConnection({
    isAudio: () => room.value?.session.value.format === 'audio',
    isMuted: () => !!room.value?.isMuted.value,
    onPublishFailure() {
      if (!room.value?.trailer.value) useToast().showOnce('Live media unavailable', 'error')
    },
  })
  const stage = useStageInvites(
    computed(() => room.value?.id),
    useSocket(),
    () => me.value,
  )
  stage.bind()
  onScopeDispose(stage.unbind)

  /** Ends the room that was open, if any. */
  function openRoom(session: LiveSession, role: RoomRole): LiveRoom {
    closeRoom()
    room.value = makeLiveRoom(session, role, () => me.value)
    stage.hydrateFromSession(session)
    return room.value
  }
  /**
   * All that was made for the room ends with it. To tell the server, and to leave the media room, is up to whoever
   * opened it.
   */
  function closeRoom() {
    const closed = room.value
    room.value = null
    sheet.value = null
    closed?.end()
  }
  onScopeDispose(closeRoom)

  /** Reads the session of a room again. Nothing when the person has left it meanwhile; rejects as the server does. */
  async function refreshRoom(open: LiveRoom): Promise<LiveSession | undefined> {
    const isSameStage = stage.sameStage()
    const { viewerCount } = open
    const counted = viewerCount.value
    const read = await api.fetchSession(open.id)
    if (room.value !== open || !read) return
    // Whoever comes in is counted while this is on its way.
    open.update(viewerCount.value === counted ? read : { ...read, viewer_count: viewerCount.value })
    if (isSameStage()) stage.hydrateFromSession(read)
    return read
  }

  return { profile, me, room, sheet, reported, media, stage, openRoom, closeRoom, refreshRoom }
}
export type LiveRooms = ReturnType<typeof useLiveRooms>
