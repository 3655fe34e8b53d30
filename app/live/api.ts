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

/** What belongs to this moment: without a network it fails at once instead of waiting for one. */
const now = { now: true }
const session = (id: LiveSessionId) => `/api/live/sessions/${segment(id)}`

export const fetchActive = (skip: number, limit: number) =>
  api.get<Partial<ActiveLiveSessions> | null>(`/api/live/sessions/active?skip=${skip}&limit=${limit}`)

/** The signed-in person's own stream, live or on a break. */
export const fetchHosted = () => api.get<LiveSession | null>('/api/live/sessions/host/active')
export const fetchSession = (id: LiveSessionId) => api.get<LiveSession>(session(id))
export const pauseSession = (id: LiveSessionId) => api.patch(`${session(id)}/pause`, {}, now)
export const resumeSession = (id: LiveSessionId) => api.patch(`${session(id)}/resume`, {}, now)
export const endSession = (id: LiveSessionId) => api.patch(`${session(id)}/end`, {}, now)
/** For whoever signs out. The shared helper would no longer know them. */
export const endSessionAs = (id: LiveSessionId, accessToken: string) =>
  fetch(`${window.AppConfig?.API_BASE_URL ?? ''}${session(id)}/end`, {
    method: 'PATCH',
    keepalive: true,
    headers: { Authorization: `Bearer ${accessToken}`, 'Content-Type': 'application/json' },
    body: '{}',
  })

export const createSession = (wish: LiveSessionCreateRequest, options?: RequestOptions) =>
  api.post<LiveSession>('/api/live/sessions', wish, { ...now, ...options })
export const setGoal = (
  id: LiveSessionId,
  goal: { goal_title: string; goal_coin_target: number },
  options?: RequestOptions,
) => api.post(`${session(id)}/goal`, goal, { ...now, ...options })

/** For the host, also after the end. */
export const fetchSummary = (id: LiveSessionId) => api.get<LiveSessionSummary>(`${session(id)}/summary`)

/** What opens a private session of one's own to others. A new one shuts out whoever only has the old one. */
export const fetchShareToken = (id: LiveSessionId) =>
  api.post<{ token?: string }>(`${session(id)}/share-link`, {}, now)
export const resetShareToken = (id: LiveSessionId) =>
  api.post<{ token?: string }>(`${session(id)}/share-link/reset`, {}, now)

/** For the host. */
export const fetchViewers = (id: LiveSessionId) =>
  api.get<{ viewers?: LiveViewer[] } | null>(`${session(id)}/viewers`)

/** Opens a private session to the person who holds its link, and who waits for the live tab. */
export const redeemLink = (sessionId: number, token: string) =>
  api.post<{ status?: string }>(`${session(sessionId)}/redeem-link`, { token }, now)

/** For administrators. */
export const terminateSession = (id: LiveSessionId) =>
  api.post(`/api/live/admin/sessions/${segment(id)}/terminate`, { reason: 'admin_action' }, now)

export const fetchRoomToken = (id: LiveSessionId, signal?: AbortSignal) =>
  api.post<MediaRoomToken>(`${session(id)}/rtc-token`, undefined, { ...now, timeoutMs: 15_000, signal })
