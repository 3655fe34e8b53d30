import { onScopeDispose, readonly, ref } from 'vue'
import { isSameSession } from '#core/live/same-session.ts'
import type { LiveSession, LiveSessionEnd, LiveViewerCount } from '#core/records/live.ts'
import { useProfile } from '../../session/useProfile.ts'
import { useLiveSessions } from '../useLiveSessions.ts'

/** Milliseconds until the list is read again. */
const EVERY = 60_000

/** The list of who is live, kept up to date as long as the live screen exists. */
export function useLiveList() {
  const store = useLiveSessions()
  const { sessions, totalCount } = store
  const { profile } = useProfile()
  /** The last reading failed. */
  const hasFailed = ref(false)
  const isReading = ref(false)

  /** What was told while the list was on its way: its answer may not know that yet. */
  let news: (() => void)[] = []
  function apply(change: () => void) {
    change()
    if (isReading.value) news.push(change)
  }

  async function load() {
    if (isReading.value) return
    isReading.value = true
    news = []
    const reply = await store.fetchActiveSessions()
    isReading.value = false
    hasFailed.value = !reply
    if (reply) for (const change of news) change()
  }

  const find = (id?: number) => sessions.value.findIndex(one => isSameSession(one.live_session_id, id))
  const onCount = (told: LiveViewerCount) =>
    apply(() => {
      const listed = sessions.value[find(told?.session_id)]
      if (listed) listed.viewer_count = told.count || 0
    })
  const onStarted = (session: LiveSession) =>
    apply(() => {
      if (!session?.live_session_id || find(session.live_session_id) >= 0) return
      if (session.host_profile_secure_id === profile.value?.profile_secure_id) return
      sessions.value = [session, ...sessions.value]
      totalCount.value++
    })
  const onEnded = (told: LiveSessionEnd) =>
    apply(() => {
      const index = find(told?.session_id)
      if (index < 0) return
      sessions.value = sessions.value.filter((_, at) => at !== index)
      totalCount.value = Math.max(0, totalCount.value - 1)
    })
  store.subscribeToSocketEvents(onCount, onStarted, onEnded)

  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(timer)
  /** Reads it again from time to time, until `stop`. */
  function keep() {
    stop()
    timer = setInterval(() => document.hidden || load(), EVERY)
  }
  onScopeDispose(() => {
    stop()
    store.unsubscribeFromSocketEvents(onCount, onStarted, onEnded)
  })

  return { sessions, hasFailed, isLoading: readonly(isReading), load, keep, stop }
}
export type LiveList = ReturnType<typeof useLiveList>
