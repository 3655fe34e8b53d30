import { computed, type Ref, ref, watch } from 'vue'
import { shortText } from '#core/errors/short-text.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import type { LiveSession, LiveSessionEnd } from '#core/records/live.ts'
import { useToast } from '#ui/useToast.ts'
import { useConnectionState } from '../../realtime/useConnectionState.ts'
import { useSocket, useSocketEvent } from '../../realtime/useSocket.ts'
import { useEarnings } from '../gifts/useEarnings.ts'
import { useMediaViews } from '../media/media-views.ts'
import type { LiveRoom } from '../room/live-room.ts'
import { useRoomEvent } from '../room/useRoomEvent.ts'
import type { LiveRooms } from '../useLiveRooms.ts'
import { useLiveSessions } from '../useLiveSessions.ts'
import { type Effect, effects } from './effects.ts'
import { useBreak } from './useBreak.ts'

/** The host has gone on with it on another device. */
export const ELSEWHERE = 'elsewhere'

/** Milliseconds between two signs of life. A silent host's session ends. */
const BEAT = 30_000

interface Options {
  /** The host can't see their own stream. */
  isAway: () => boolean
  /** They have ended it, and the server may not know yet. */
  isEnding: Readonly<Ref<boolean>>
  /** The session is over, or goes on without this device. */
  over: (reason?: LiveSessionEnd['reason'] | typeof ELSEWHERE) => void
  /** Cents so far, where that is known. */
  earned: number | null
}

/** What somebody goes through who hosts a stream. Made in the room's `run`. */
export function hostRoom(room: LiveRoom, rooms: LiveRooms, { isAway, isEnding, over, earned }: Options) {
  const { media, me } = rooms
  const { emitJoin } = useLiveSessions()
  const { isConnected } = useConnectionState()
  const { emit } = useSocket()
  const { showOnce } = useToast()
  const { session, isMuted } = room

  /** Reads how the session stands now; nothing when nobody can tell, or when it is over. */
  async function read(): Promise<LiveSession | undefined> {
    try {
      const now = await rooms.refreshRoom(room)
      if (now?.status !== 'ended' && !now?.ended_at) return now
    } catch (error) {
      if ((error as ApiErrorShape | undefined)?.status !== 404) return
    }
    if (room.isOpen()) over()
  }
  const pause = useBreak(room, { isAway, read })

  watch(
    () => isConnected.value && !isAway(),
    (isThere, _before, onCleanup) => {
      if (!isThere) return
      const beat = () => emit('live:host_heartbeat', { session_id: room.id })
      beat()
      const beating = setInterval(beat, BEAT)
      onCleanup(() => clearInterval(beating))
    },
    { immediate: true },
  )

  media.faceUser()
  const hasMedia = () => session.value.video_enabled || session.value.format === 'audio'
  const isSending = computed(() => hasMedia() && !isEnding.value && pause.isOnAir.value)
  function sendMedia() {
    if (isSending.value) void media.connectLiveRoom(room.id, true)
  }
  watch(isSending, sends => (sends ? sendMedia() : void media.leave()), { immediate: true })

  watch(media.isTakenOver, isTaken => isTaken && over(ELSEWHERE))

  emitJoin(room.id)
  watch(isConnected, async connected => {
    if (!connected) return
    await pause.catchUp()
    if (!room.isOpen() || !isConnected.value) return
    emitJoin(room.id)
    sendMedia()
  })
  useRoomEvent(room.id, 'live:session_ended', ({ reason }) => over(reason))
  useRoomEvent(room.id, 'live:guest_joined', () => void read())
  useRoomEvent(room.id, 'live:guest_removed', () => void read())
  useSocketEvent('live:guest_invite_error', refusal => {
    showOnce(shortText(refusal?.error, 'Could not invite guest'), 'error')
    void read()
  })

  // The host's own picture and sound.
  const { mutedSpeakers } = useMediaViews(media)
  const track = computed(() => media.participants.get(me.value ?? '')?.videoTrack ?? null)
  const isSilent = computed(
    () => isMuted.value || (media.isPublishing.value && mutedSpeakers.value.has(me.value ?? '')),
  )
  function toggleMic() {
    if (!media.isPublishing.value) return
    isMuted.value = !isSilent.value
    media.setMicEnabled(!isMuted.value)
    showOnce(isMuted.value ? 'Microphone muted' : 'Microphone on', 'info')
  }
  let isFlipping = false
  async function flip() {
    if (!session.value.video_enabled) return showOnce('Camera is not active in this broadcast', 'info')
    if (isFlipping) return
    isFlipping = true
    await media.flipCamera().catch(() => {
      showOnce('Could not flip camera', 'error')
      // The first one has been let go of: back to it, or there is no picture at all.
      return media.flipCamera().catch(() => {})
    })
    isFlipping = false
  }
  const effect = ref<Effect>('normal')

  return {
    id: room.id,
    earnings: useEarnings(room.id, earned),
    pause,
    /** They are on air, and nobody sees or hears them yet. */
    isConnecting: computed(() => isSending.value && !media.isPublishing.value),
    track,
    isSilent,
    toggleMic,
    flip,
    /** Only the host sees it. */
    effect,
    filter: computed(() => effects[effect.value]),
  }
}
export type HostedRoom = ReturnType<typeof hostRoom>
