import { onScopeDispose, readonly, ref, shallowReadonly, shallowRef, watch } from 'vue'
import { useRouter } from 'vue-router'
import { failureText, isDecided } from '#core/errors/unclear.ts'
import { endSessionAs } from '#core/live/api.ts'
import { isSameSession } from '#core/live/same-session.ts'
import { beforeSessionEnd } from '#core/page/session-end.ts'
import type { LiveSession } from '#core/records/live.ts'
import { liveKeys } from '#core/storage/live.ts'
import { useToast } from '#ui/useToast.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { call } from '../../calls/state.ts'
import { useHaptics } from '../../native/haptics.ts'
import type { LiveList } from '../browse/useLiveList.ts'
import type { Preview } from '../browse/usePreview.ts'
import { startEnded } from '../start/useStarting.ts'
import { useIsAppAway } from '../useIsAppAway.ts'
import type { LiveRooms } from '../useLiveRooms.ts'
import { endForSure, useLiveSessions } from '../useLiveSessions.ts'
import { ELSEWHERE, type HostedRoom, hostRoom } from './host-room.ts'

/** Milliseconds between two tries to end a stream. */
const RETRY = 3000

interface Options {
  list: LiveList
  preview: Preview
  /** Whether the live screen is the one that is seen. */
  isInFront: () => boolean
}

/** Into one's own room and out of it again. */
export function useHosting(rooms: LiveRooms, { list, preview, isInFront }: Options) {
  const router = useRouter()
  const { notification } = useHaptics()
  const { show, showOnce } = useToast()
  const { activeSession, emitLeave, ...store } = useLiveSessions()

  /** What the host's room knows beyond any room. */
  const hosted = shallowRef<HostedRoom | null>(null)
  const isAppAway = useIsAppAway()
  /** The stream that has gone on to another device: it comes back by going live here, not by itself. */
  let elsewhere: LiveSession['live_session_id'] | undefined
  /** The host has ended it: nothing goes out any more, whenever the server hears of it. */
  const isEnding = ref(false)
  /** Nobody goes on sending who looks at another screen, has locked the phone, or talks to somebody in a call. */
  const isAway = () => !isEnding.value && (!isInFront() || isAppAway.value || call.callState !== 'idle')

  useWindowEvent('lu:app-state-change', ({ detail: { isActive } }) => {
    const { id, pause } = hosted.value ?? {}
    console.log('[Live] App state:', { isActive, hosting: !!id, session: id, paused: pause?.isPaused.value })
  })

  watch(
    () => !!hosted.value && !isEnding.value && !isInFront(),
    isLeft => isLeft && showOnce('Your stream is on a break until you are back', 'info'),
  )

  /** The server says what was earned with the next gift: until then, only a new session's sum is known. */
  function open(session: LiveSession, isNew = false) {
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
    preview.close()
    activeSession.value = session
    // Whoever has ended it isn't filmed again because the app was closed before the server heard of it.
    isEnding.value = localStorage.getItem(liveKeys.ending) === String(session.live_session_id)
    const room = rooms.openRoom(session, 'host')
    hosted.value = room.run(() => hostRoom(room, rooms, { isAway, isEnding, over, earned: isNew ? 0 : null }))
    if (isEnding.value) void finish(hosted.value)
  }
  function close() {
    if (!hosted.value) return
    hosted.value = null
    activeSession.value = null
    rooms.closeRoom()
    void rooms.media.leave()
  }

  /** The session that the wizard has just created. Its id stays in the address until it is taken over. */
  async function takeCreated() {
    const { hostSession, ...query } = router.currentRoute.value.query
    if (hostSession === undefined) return
    const created = activeSession.value
    if (!hosted.value && created && isSameSession(created.live_session_id, String(hostSession)))
      open(created, true)
    await router.replace({ query })
  }
  /**
   * The screen shows, or its address has changed: takes over the session that the wizard has created, or one that the
   * person was hosting before. Resolves when it is known whether there is one.
   */
  async function resume() {
    await takeCreated()
    await startEnded()
    if (rooms.room.value) return
    const found = await store.fetchMyActiveSession()
    if (!found || found.live_session_id === elsewhere) return
    if (!rooms.room.value && isInFront()) open(found)
  }

  function over(reason?: string) {
    // The host's own wish leads to the summary.
    if (isEnding.value) return
    if (reason === ELSEWHERE) elsewhere = hosted.value?.id
    close()
    if (reason === 'admin_action') showOnce('Your live session was ended by moderation', 'warning')
    else if (reason === ELSEWHERE) showOnce('Your stream goes on on your other device', 'info')
    else showOnce('Stream ended', 'info')
    void list.load()
  }
  /** Goes on until the server has heard of it. Resolves to its refusal, if it is one. */
  async function endOnServer(room: HostedRoom): Promise<unknown> {
    while (hosted.value === room) {
      try {
        await endForSure(room.id)
        return
      } catch (failure) {
        if (isDecided(failure)) return failure
      }
      await new Promise(resolve => setTimeout(resolve, RETRY))
    }
  }
  async function end() {
    const room = hosted.value
    if (!room || isEnding.value) return
    isEnding.value = true
    localStorage.setItem(liveKeys.ending, String(room.id))
    rooms.room.value?.music.stop()
    await finish(room)
  }
  async function finish(room: HostedRoom) {
    const refusal = await endOnServer(room)
    // Whoever signs out ends it, too.
    if (hosted.value !== room) return
    localStorage.removeItem(liveKeys.ending)
    if (refusal) {
      isEnding.value = false
      void notification('error')
      return show(failureText(refusal, 'Could not end session'), 'error')
    }
    emitLeave(room.id)
    void notification('success')
    show('Session ended', 'success')
    // Whoever has gone on to another screen stays there. The list isn't seen in between.
    if (isInFront()) await router.replace({ name: 'go-live-summary', params: { id: room.id } }).finally(close)
    else close()
  }

  /** For a host who goes without having ended it. */
  function abandon(tellServer: (id: number) => Promise<unknown>) {
    const { id } = hosted.value ?? {}
    if (id === undefined) return
    emitLeave(id)
    close()
    tellServer(id).catch(failure => console.warn('[Live] Could not end session:', failure))
  }
  const stopListening = beforeSessionEnd(token =>
    abandon(async id => token && (await endSessionAs(id, token))),
  )
  onScopeDispose(() => {
    stopListening()
    abandon(store.endSession)
  })

  return { hosted: shallowReadonly(hosted), isEnding: readonly(isEnding), resume, end }
}
export type Hosting = ReturnType<typeof useHosting>
