import type { RequestOptions } from '#core/globals/session.ts'
import type {
  ActiveLiveSessions,
  LiveSession,
  LiveSessionCreateRequest,
  LiveSessionId,
  LiveSessionSummary,
  LiveViewer,
  MediaRoomToken,
} from '#core/records/live.ts'
import { segment } from '#core/text/segment.ts'
import { useApi } from '../session/useApi.ts'

const api = useApi()

const session = (id: LiveSessionId) => `/api/live/sessions/${segment(id)}`

export const fetchActive = (skip: number, limit: number) =>
  api.get<Partial<ActiveLiveSessions> | null>(`/api/live/sessions/active?skip=${skip}&limit=${limit}`)

/** The signed-in person's own stream, live or on a break. */
export const fetchHosted = () => api.get<LiveSession | null>('/api/live/sessions/host/active')
export const fetchSession = (id: LiveSessionId) => api.get<LiveSession>(session(id))
export const pauseSession = (id: LiveSessionId) => api.patch(`${session(id)}/pause`, {})
export const resumeSession = (id: LiveSessionId) => api.patch(`${session(id)}/resume`, {})
export const endSession = (id: LiveSessionId) => api.patch(`${session(id)}/end`, {})
/** For whoever signs out. The shared helper would no longer know them. */
export const endSessionAs = (id: LiveSessionId, accessToken: string) =>
  fetch(`${window.AppConfig?.API_BASE_URL ?? ''}${session(id)}/end`, {
    method: 'PATCH',
    keepalive: true,
    headers: { Authorization: `Bearer ${accessToken}`, 'Content-Type': 'application/json' },
    body: '{}',
  })

export const createSession = (wish: LiveSessionCreateRequest, options?: RequestOptions) =>
  api.post<LiveSession>('/api/live/sessions', wish, options)
export const setGoal = (
  id: LiveSessionId,
  goal: { goal_title: string; goal_coin_target: number },
  options?: RequestOptions,
) => api.post(`${session(id)}/goal`, goal, options)

/** For the host, also after the end. */
export const fetchSummary = (id: LiveSessionId) => api.get<LiveSessionSummary>(`${session(id)}/summary`)

/** What opens a private session of one's own to others. A new one shuts out whoever only has the old one. */
export const fetchShareToken = (id: LiveSessionId) =>
  api.post<{ token?: string }>(`${session(id)}/share-link`, {})
export const resetShareToken = (id: LiveSessionId) =>
  api.post<{ token?: string }>(`${session(id)}/share-link/reset`, {})

/** For the host. */
export const fetchViewers = (id: LiveSessionId) =>
  api.get<{ viewers?: LiveViewer[] } | null>(`${session(id)}/viewers`)

/** Opens a private session to the person who holds its link, and who waits for the live tab. */
export const redeemLink = (sessionId: number, token: string) =>
  api.post<{ status?: string }>(`${session(sessionId)}/redeem-link`, { token })

/** For administrators. */
export const terminateSession = (id: LiveSessionId) =>
  api.post(`/api/live/admin/sessions/${segment(id)}/terminate`, { reason: 'admin_action' })

export const fetchRoomToken = (id: LiveSessionId, signal?: AbortSignal) =>
  api.post<MediaRoomToken>(`${session(id)}/rtc-token`, undefined, { timeoutMs: 15_000, signal })
