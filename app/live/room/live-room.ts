import { computed, effectScope, ref, shallowRef } from 'vue'
import type { LiveSession } from '#core/records/live.ts'
import { useConnectionState } from '../../realtime/useConnectionState.ts'
import { trailerOf } from '../trailer.ts'
import { useRoomChat } from './useRoomChat.ts'
import { useRoomEvent } from './useRoomEvent.ts'
import { useRoomGoal } from './useRoomGoal.ts'
import { useRoomMusic } from './useRoomMusic.ts'

export type RoomRole = 'viewer' | 'host'

/**
 * A live room that the person is in, as viewer or as host. It is made when they come and ended when they go, and all
 * timers and listeners that were made in its `run` end with it.
 */
export function makeLiveRoom(given: LiveSession, role: RoomRole, me: () => string | undefined) {
  const scope = effectScope(true)
  const id = given.live_session_id
  const isHost = role === 'host'

  const state = scope.run(() => {
    const session = shallowRef(given)
    const viewerCount = ref(given.viewer_count || 0)
    /** The server has let the person in. Hosts are in their own room. */
    const isJoined = ref(isHost)
    /** The person has switched their own microphone off. */
    const isMuted = ref(false)
    const { isConnected } = useConnectionState()
    /** Words and gifts reach the room. */
    const isLive = computed(() => isConnected.value && isJoined.value)
    useRoomEvent(id, 'live:viewer_count', ({ count }) => {
      viewerCount.value = count || 0
    })
    const chat = useRoomChat({ id, isHost, me, isLive: () => isLive.value })
    const goal = useRoomGoal(given)
    const music = useRoomMusic(given.vibe_music_url)
    const hasTrailerFailed = ref(false)
    /** Plays for viewers while there is no picture of the host. */
    const trailer = computed(() => (isHost || hasTrailerFailed.value ? undefined : trailerOf(session.value)))

    /** Takes over what the server says of the session now. */
    function update(read: Partial<LiveSession>) {
      session.value = { ...session.value, ...read }
      viewerCount.value = read.viewer_count ?? viewerCount.value
      goal.catchUp(session.value)
    }
    return {
      session,
      viewerCount,
      isJoined,
      isMuted,
      isLive,
      chat,
      goal,
      music,
      trailer,
      hasTrailerFailed,
      update,
    }
  })!

  return {
    id,
    role,
    isHost,
    ...state,
    /** For what lives as long as the room. */
    run: <Result>(make: () => Result): Result => scope.run(make)!,
    isOpen: () => scope.active,
    end: () => scope.stop(),
  }
}
export type LiveRoom = ReturnType<typeof makeLiveRoom>
