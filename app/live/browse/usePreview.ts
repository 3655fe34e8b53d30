import { computed, ref, shallowRef, watch } from 'vue'
import { type FormatFilter, matchesFormat } from '#core/live/formats.ts'
import { isSameSession } from '#core/live/same-session.ts'
import type { LiveSession } from '#core/records/live.ts'
import type { MediaConnection } from '../media/useMediaConnection.ts'
import { usePictureWait } from '../media/usePictureWait.ts'
import { useIsAppAway } from '../useIsAppAway.ts'
import { useLiveSessions } from '../useLiveSessions.ts'

interface Options {
  media: MediaConnection
  /** The signed-in person's `profile_secure_id`. */
  me: () => string | undefined
  /** Whether somebody looks at the list now. */
  isBrowsing: () => boolean
}

/** One stream that already plays above the list, without sound. */
export function usePreview({ media, me, isBrowsing }: Options) {
  const { sessions, emitPreviewJoin, emitPreviewLeave } = useLiveSessions()
  const format = ref<FormatFilter>('all')
  const opened = shallowRef<LiveSession | null>(null)
  const hasTrailerFailed = ref(false)
  const isAppAway = useIsAppAway()

  /** As the list knows it now. */
  const session = computed(() => {
    const id = opened.value?.live_session_id
    return sessions.value.find(one => isSameSession(one.live_session_id, id)) ?? opened.value
  })
  const track = computed(
    () => media.participants.get(opened.value?.host_profile_secure_id ?? '')?.videoTrack ?? null,
  )
  const isPictureMissing = usePictureWait(
    () => !isAppAway.value && opened.value?.live_session_id,
    () => !!track.value,
  )

  function open(next: LiveSession) {
    if (!isBrowsing() || isSameSession(next.live_session_id, opened.value?.live_session_id)) return
    close()
    opened.value = next
    emitPreviewJoin(next.live_session_id)
    play()
  }
  function play() {
    if (opened.value && !isAppAway.value) void media.connectLiveRoom(opened.value.live_session_id, false)
  }
  // Out of sight, its card stays in place, but nothing more is received.
  watch(isAppAway, isAway => {
    if (!opened.value || !isBrowsing()) return
    if (isAway) void media.leave()
    else play()
  })
  /** With `keepsMedia`, the picture flows on: the person goes into that room. */
  function close({ keepsMedia = false } = {}) {
    if (!opened.value) return
    emitPreviewLeave(opened.value.live_session_id)
    opened.value = null
    hasTrailerFailed.value = false
    if (!keepsMedia) void media.leave()
  }

  /** They are in its picture themselves, with another device: that one would go dark. */
  const isInIt = ({ host_profile_secure_id, guests }: LiveSession) =>
    [host_profile_secure_id, ...(guests ?? []).map(guest => guest.profile_secure_id)].includes(me() ?? '')
  const hasPicture = (one: LiveSession) => one.video_enabled && one.status !== 'paused' && !isInIt(one)
  /** Begins with the first stream that has a picture, unless one plays. */
  function fill() {
    if (opened.value) return
    const candidate = sessions.value.find(one => hasPicture(one) && matchesFormat(one, format.value))
    if (candidate) open(candidate)
  }

  // Whoever comes back from a room finds the list of before, and it may be read again at any time.
  watch(sessions, () => {
    const id = opened.value?.live_session_id
    if (id && !sessions.value.some(one => isSameSession(one.live_session_id, id) && hasPicture(one))) close()
    // Its picture may be missing since there was no network.
    if (opened.value) play()
    else fill()
  })

  watch(format, chosen => {
    if (opened.value && !matchesFormat(opened.value, chosen)) close()
    fill()
  })

  return { format, session, track, isPictureMissing, hasTrailerFailed, close, fill }
}
export type Preview = ReturnType<typeof usePreview>
