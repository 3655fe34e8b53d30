import { onScopeDispose, watch } from 'vue'
import { useRouter } from 'vue-router'
import { failureText } from '#core/errors/unclear.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import * as api from '#core/live/api.ts'
import type { LiveSession } from '#core/records/live.ts'
import { useScreenInFront } from '#ui/screen.ts'
import { useToast } from '#ui/useToast.ts'
import { useReconnect } from '../realtime/on-reconnect.ts'
import { useProfile } from '../session/useProfile.ts'
import { useFeatureGates } from '../trust/useFeatureGates.ts'
import type { LiveScreen } from './useLiveScreen.ts'

const GONE = 'This session is no longer live'

/** What the live screen does when it is opened, left, and found again. */
export function useLiveLife(screen: LiveScreen, goLive: () => Promise<void>) {
  const { room, mode, list, preview, watching, hosting, reported } = screen
  const router = useRouter()
  const inFront = useScreenInFront()
  const gates = useFeatureGates()
  const { loadProfile } = useProfile()

  let isFirst = true
  async function show() {
    // One's own session is told from the others by it.
    const me = loadProfile()
    if (mode.value === 'browse') {
      void gates.refresh(!isFirst)
      void list.load()
      list.keep()
    }
    isFirst = false
    await me
    if (mode.value === 'starting' || !(await followLink())) {
      if (mode.value !== 'viewer') await hosting.resume()
      await begin()
    }
  }
  function hide() {
    list.stop()
    preview.close()
    watching.close()
    room.value?.music.stop()
    reported.value = null
  }
  watch(inFront, isInFront => (isInFront ? show() : hide()), { immediate: true })
  watch(mode, now => {
    if (now !== 'browse') return list.stop()
    if (!inFront.value) return
    list.keep()
    preview.fill()
  })
  onScopeDispose(hide)
  useReconnect(() => {
    if (!inFront.value || mode.value !== 'browse') return
    void list.load()
    // A stream of one's own may be among what couldn't be read.
    void hosting.resume()
  })

  // The screen may be open already when a link or a long press on its tab asks for it.
  onScopeDispose(
    router.afterEach(async (to, from) => {
      if (to.name !== 'live' || from.name !== 'live') return
      if (mode.value === 'starting') await hosting.resume()
      else if (!(await followLink())) await begin()
    }),
  )

  /** A long press on the tab begins a stream of one's own. */
  async function begin() {
    const { name, query } = router.currentRoute.value
    if (name !== 'live' || !('start' in query) || mode.value !== 'browse') return
    const { start: _, ...others } = query
    await router.replace({ query: others })
    await goLive()
  }

  /** Joins the session that a link names. Once: going back and forth doesn't join again. */
  async function followLink(): Promise<boolean> {
    const { autoJoinSessionId, ...state } = history.state ?? {}
    if (!inFront.value || !autoJoinSessionId) return false
    history.replaceState(state, '')
    await joinLinked(autoJoinSessionId)
    return true
  }
  async function joinLinked(id: number) {
    const { showOnce } = useToast()
    let session: LiveSession | undefined = list.sessions.value.find(one => one.live_session_id === id)
    try {
      session ??= await api.fetchSession(id)
    } catch (error) {
      if (!inFront.value) return
      const isGone = (error as ApiErrorShape).status === 404
      return showOnce(isGone ? GONE : failureText(error, 'Could not join session'), 'info')
    }
    if (!inFront.value) return
    if (!session || session.status === 'ended' || session.ended_at) return showOnce(GONE, 'info')
    if (mode.value === 'host') return watching.leave()
    if (mode.value === 'viewer') watching.close()
    watching.join(session)
  }
}
