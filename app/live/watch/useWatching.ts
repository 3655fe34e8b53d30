/*
 * Takes a viewer into a room, out of it and on to the next one. `join` opens the room and has
 * `watchRoom` follow it, which reports back through `leave` and `end`; both come down to `close`,
 * the one place where a viewer's room is taken apart. `switchTo` is a `close` and a `join` under a
 * veil. A room that the person hosts is never closed from here.
 */
import { readonly, ref, shallowReadonly, shallowRef, watch } from 'vue'
import { useRouter } from 'vue-router'
import { formatOf } from '#core/live/formats.ts'
import { isSameSession } from '#core/live/same-session.ts'
import type { LiveSession } from '#core/records/live.ts'
import { soundKeys } from '#core/storage/sound.ts'
import { useTimer } from '#ui/useTimer.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../../native/haptics.ts'
import type { LiveList } from '../browse/useLiveList.ts'
import type { Preview } from '../browse/usePreview.ts'
import type { LiveRooms } from '../useLiveRooms.ts'
import { useLiveSessions } from '../useLiveSessions.ts'
import { type WatchedRoom, watchRoom } from './watch-room.ts'

/** Milliseconds in which a second tap on the list means nothing. */
const BUSY = 1500
/** Milliseconds for which a change of rooms is veiled at most. */
const VEILED = 3000

/** Into other people's rooms and out of them again. */
export function useWatching(rooms: LiveRooms, { list, preview }: { list: LiveList; preview: Preview }) {
  const router = useRouter()
  const { impact, notification, tap } = useHaptics()
  const { showOnce } = useToast()
  const { activeSession, emitLeave } = useLiveSessions()

  /** What the viewer's room knows beyond any room. */
  const watched = shallowRef<WatchedRoom | null>(null)
  const isJoining = ref(false)
  // Frees the list again when no answer to the join comes in time.
  const busy = useTimer(() => {
    isJoining.value = false
  }, BUSY)
  const isSwitching = ref(false)
  const veil = useTimer(() => {
    isSwitching.value = false
  }, VEILED)

  function join(session: LiveSession) {
    if (isJoining.value) return
    if (session.host_profile_secure_id === rooms.me.value) {
      void notification('warning')
      return showOnce('You are hosting this session', 'info')
    }
    isJoining.value = true
    busy.start()
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
    // A preview of the very stream that is joined leaves its media running for the room to go on
    // with.
    preview.close({
      keepsMedia: isSameSession(preview.session.value?.live_session_id, session.live_session_id),
    })
    const room = rooms.openRoom(session, 'viewer')
    watched.value = room.run(() => {
      watch(room.isJoined, () => {
        isJoining.value = false
      })
      return watchRoom(room, rooms, {
        // The call inside is to the function `leave` further down, not to this method itself.
        leave(why, type = 'info') {
          leave()
          showOnce(why, type)
        },
        end: reason => onEnd(session, reason),
      })
    })
    if (localStorage.getItem(soundKeys.ambient) === 'true') room.music.start()
    void notification('success')
  }

  /** Without `isOver`, the others in the room are told. */
  function close({ isOver = false } = {}) {
    // Nothing happens without a room or in one's own, so calling this twice does no harm.
    const room = rooms.room.value
    if (!room || room.isHost) return
    if (!isOver) {
      // Stepping down comes before the goodbye and before `watched` is emptied, for it goes
      // through the room that is still being watched.
      watched.value?.stepDown()
      emitLeave(room.id)
    }
    // Another session that has become the active one meanwhile stays.
    if (isSameSession(activeSession.value?.live_session_id, room.id)) activeSession.value = null
    // Otherwise a `join` right after this, as in `switchTo`, would be turned away as a second tap.
    isJoining.value = false
    isSwitching.value = false
    watched.value = null
    rooms.closeRoom()
    void rooms.media.leave()
  }
  function leave() {
    if (rooms.room.value?.isHost) return showOnce('Use End Live to close your session', 'info')
    void tap()
    close()
  }

  const endings: Record<string, string> = {
    admin_action: 'This session was ended by moderation',
    timeout: 'Host disconnected — session ended',
    gone: 'Stream ended',
  }
  function onEnd(session: LiveSession, reason = 'host_ended') {
    // The room is closed before anything is shown or opened, and without a goodbye, since the
    // session is over.
    close({ isOver: true })
    // Only the table's own keys count. With 'timeout' the viewer stays and the list is read again;
    // 'host_ended', which also stands in for a missing reason, leads to the summary.
    const isShort = Object.hasOwn(endings, reason)
    showOnce(isShort ? endings[reason]! : 'The host ended the session', 'info')
    // Whoever is writing a report goes on with it here.
    if (isShort || rooms.reported.value) void list.load()
    else
      void router.replace({
        name: 'go-live-summary',
        params: { id: session.live_session_id },
        query: { role: 'viewer', reason },
        // The server tells nobody any more.
        state: { format: formatOf(session) },
      })
  }

  /** On to a neighbour in the list. */
  function switchTo(session: LiveSession) {
    // The veil is drawn after `close`, which lifts it, and before `join`.
    void impact('medium')
    close()
    isSwitching.value = true
    veil.start()
    join(session)
  }
  // The veil falls with the host's picture. Where none comes, as in a stream without video, the
  // timer lifts it after three seconds.
  watch(
    () => !!watched.value?.hostTrack.value,
    hasPicture => {
      if (hasPicture) isSwitching.value = false
    },
  )

  return {
    watched: shallowReadonly(watched),
    isJoining: readonly(isJoining),
    isSwitching: readonly(isSwitching),
    join,
    leave,
    /** As `leave`, where nobody has pressed anything. */
    close,
    switchTo,
  }
}
export type Watching = ReturnType<typeof useWatching>
