import type { RequestOptions } from '../globals/session.ts'
import { service } from '../page/service.ts'
import type {
  ActiveLiveSessions,
  LiveSession,
  LiveSessionCreateRequest,
  LiveSessionId,
  LiveSessionSummary,
  LiveViewer,
  MediaRoomToken,
  VipRequest,
} from '../records/live.ts'
import { segment } from '../text/segment.ts'

const ROOT = '/api/live/sessions'
const session = (id: LiveSessionId) => `${ROOT}/${segment(id)}`

export const fetchActive = (skip: number, limit: number) =>
  service.get<Partial<ActiveLiveSessions> | null>(`${ROOT}/active?skip=${skip}&limit=${limit}`)
export const fetchSession = (id: LiveSessionId) => service.get<LiveSession>(session(id))
/** For the host, also after the end. */
export const fetchSummary = (id: LiveSessionId) =>
  service.get<LiveSessionSummary | null>(`${session(id)}/summary`)
/** For the host. */
export const fetchViewers = (id: LiveSessionId) =>
  service.get<{ viewers?: LiveViewer[] } | null>(`${session(id)}/viewers`)
export const fetchRoomToken = (id: LiveSessionId, signal?: AbortSignal) =>
  service.post<MediaRoomToken>(`${session(id)}/rtc-token`, undefined, { timeoutMs: 15_000, signal })

/** The signed-in person's own stream, live or on a break. */
export const fetchHosted = () => service.get<LiveSession | null>(`${ROOT}/host/active`)
export const createSession = (wish: LiveSessionCreateRequest, options?: RequestOptions) =>
  service.post<LiveSession>(ROOT, wish, options)
export const setGoal = (
  id: LiveSessionId,
  goal: { goal_title: string; goal_coin_target: number },
  options?: RequestOptions,
) => service.post(`${session(id)}/goal`, goal, options)
export const pauseSession = (id: LiveSessionId) => service.patch(`${session(id)}/pause`, {})
export const resumeSession = (id: LiveSessionId) => service.patch(`${session(id)}/resume`, {})
export const endSession = (id: LiveSessionId) => service.patch(`${session(id)}/end`, {})
/** For whoever signs out. The shared helper would no longer know them. */
export const endSessionAs = (id: LiveSessionId, accessToken: string) =>
  fetch(`${window.AppConfig?.API_BASE_URL ?? ''}${session(id)}/end`, {
    method: 'PATCH',
    keepalive: true,
    headers: { Authorization: `Bearer ${accessToken}`, 'Content-Type': 'application/json' },
    body: '{}',
  })

type Share = { token?: string } | null
/** What opens a private session of one's own to others. A new one shuts out whoever only has the old one. */
export const fetchShareToken = (id: LiveSessionId) => service.post<Share>(`${session(id)}/share-link`, {})
export const resetShareToken = (id: LiveSessionId) =>
  service.post<Share>(`${session(id)}/share-link/reset`, {})
/** Opens a private session to the person who holds its link. */
export const redeemLink = (id: LiveSessionId, token: string) =>
  service.post<{ status?: string } | null>(`${session(id)}/redeem-link`, { token })

/** A paid request to the host. */
export const askVip = (id: LiveSessionId, request: VipRequest) =>
  service.post<{ spotlight_request_id?: number } | null>(`${session(id)}/vip-requests`, request)

/** For administrators. */
export const terminateSession = (id: LiveSessionId) =>
  service.post(`/api/live/admin/sessions/${segment(id)}/terminate`, { reason: 'admin_action' })
