import { computed, readonly, ref } from 'vue'
import { shortText } from '#core/errors/short-text.ts'
import { isUnclear } from '#core/errors/unclear.ts'
import type { Listener } from '#core/globals/realtime.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import * as api from '#core/live/api.ts'
import { atSessionEnd } from '#core/page/session-end.ts'
import type { ActiveLiveSessions, LiveSession, LiveSessionId } from '#core/records/live.ts'
import { useSocket } from '../realtime/useSocket.ts'
import { personal, shallowPersonal } from '../session/personal.ts'
import { sameSession } from '../session/same-session.ts'
import { emitJoin, emitLeave, emitPreviewJoin, emitPreviewLeave } from './presence.ts'

/** Milliseconds for which everybody celebrates. */
const CELEBRATED = 5000

/** The first page of who is live, in the server's order. The live screen keeps it up to date. */
const sessions = personal<LiveSession[]>(() => [])
/** How many are live; the list may hold fewer. */
const totalCount = personal(() => 0)
/** What the signed-in person hosts, as far as this app knows. */
const activeSession = shallowPersonal<LiveSession | null>(() => null)
const error = personal<string | null>(() => null)
const goalAchieved = personal(() => false)

/** How many lists are being read, and sessions being ended. */
const reading = ref(0)
const ending = ref(0)
const isEnding = computed(() => ending.value > 0)
const loading = computed(() => reading.value > 0 || isEnding.value)

/** Answers may overtake each other: only the one to the latest question counts. */
const asked = { list: 0, count: 0 }

const wordsOf = (failure: unknown, otherwise: string) => {
  const { rawDetail, detail } = Object(failure) as Partial<ApiErrorShape>
  return shortText(rawDetail ?? detail, otherwise)
}

async function fetchActiveSessions(skip = 0, limit = 20): Promise<Partial<ActiveLiveSessions> | null> {
  const isSame = sameSession()
  const list = ++asked.list
  const count = ++asked.count
  reading.value++
  error.value = null
  try {
    const reply = (await api.fetchActive(skip, limit)) ?? {}
    if (!isSame()) return null
    if (list === asked.list) sessions.value = reply.sessions ?? []
    if (count === asked.count) totalCount.value = reply.total_count ?? 0
    return reply
  } catch (failure) {
    if (isSame()) error.value = wordsOf(failure, 'Could not load live sessions')
    return null
  } finally {
    reading.value--
  }
}

/** Resolves with how many people are live now, as far as anybody knows. */
async function fetchActiveSessionsCount(): Promise<number> {
  const isSame = sameSession()
  const asking = ++asked.count
  try {
    const count = (await api.fetchActive(0, 1))?.total_count ?? 0
    if (isSame() && asking === asked.count) totalCount.value = count
  } catch {
    // The last known count stays.
  }
  return totalCount.value
}

/** What the signed-in person hosts, live or on a break. Nothing when there is none or nobody can tell. */
async function fetchMyActiveSession(): Promise<LiveSession | null> {
  const isSame = sameSession()
  const hosted = await api.fetchHosted().catch(() => null)
  return isSame() && hosted?.live_session_id ? hosted : null
}

/** Resolves with null, and `error` says why, when the session may still be on. */
async function endSession(id: LiveSessionId): Promise<unknown> {
  const isSame = sameSession()
  ending.value++
  error.value = null
  try {
    const reply = await endForSure(id)
    if (isSame()) activeSession.value = null
    return reply ?? {}
  } catch (failure) {
    if (isSame()) error.value = wordsOf(failure, 'Could not end session')
    return null
  } finally {
    ending.value--
  }
}
/** Fails where the session is still on, or nobody can tell. */
export async function endForSure(id: LiveSessionId): Promise<unknown> {
  try {
    return await api.endSession(id)
  } catch (failure) {
    // An answer may get lost though the stream is over, and the second try then finds nothing to end.
    if (!isUnclear(failure) && (failure as ApiErrorShape).status !== 404) throw failure
    const now = await api.fetchSession(id).catch((error: ApiErrorShape) => {
      if (error.status === 404) return null
      throw failure
    })
    if (now && now.status !== 'ended' && !now.ended_at) throw failure
    return {}
  }
}

let celebration: ReturnType<typeof setTimeout> | undefined
function onGoalAchieved(_payload?: unknown) {
  clearTimeout(celebration)
  goalAchieved.value = true
  celebration = setTimeout(() => {
    goalAchieved.value = false
  }, CELEBRATED)
}
atSessionEnd(() => clearTimeout(celebration))

type Handlers = [
  onCount: Listener<'live:viewer_count'>,
  onStarted: Listener<'live:session_started'>,
  onEnded: Listener<'live:session_ended'>,
]
function subscribeToSocketEvents(...[onCount, onStarted, onEnded]: Handlers) {
  const { on } = useSocket()
  on('live:viewer_count', onCount)
  on('live:session_started', onStarted)
  on('live:session_ended', onEnded)
}
function unsubscribeFromSocketEvents(...[onCount, onStarted, onEnded]: Handlers) {
  const { off } = useSocket()
  off('live:viewer_count', onCount)
  off('live:session_started', onStarted)
  off('live:session_ended', onEnded)
}

/** Who is live, and what one hosts oneself: one list for the whole app. */
export const useLiveSessions = () => ({
  sessions,
  totalCount,
  activeSession,
  loading,
  /** A session of one's own is being ended. */
  isEnding,
  error: readonly(error),
  goalAchieved,
  fetchActiveSessions,
  fetchActiveSessionsCount,
  fetchMyActiveSession,
  endSession,
  emitJoin,
  emitLeave,
  emitPreviewJoin,
  emitPreviewLeave,
  subscribeToSocketEvents,
  unsubscribeFromSocketEvents,
  onGoalAchieved,
})
