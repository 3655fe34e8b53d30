import type { RequestOptions } from '#core/globals/session.ts'
import type {
  ActiveLiveSessions,
  LiveSession,
  LiveSessionCreateRequest,
  LiveSessionId,
  LiveSessionSummary,
  VipRequest,
} from '#core/records/live.ts'
import { segment } from '#core/text/segment.ts'

const api = () => window.ApiUtils!

/** What belongs to this moment: without a network it fails at once instead of waiting for one. */
const now = { now: true }
const session = (id: LiveSessionId) => `/api/live/sessions/${segment(id)}`

/** Everybody who is live now, as far as the page has room. */
export const fetchActive = () =>
  api().get<Partial<ActiveLiveSessions> | null>('/api/live/sessions/active?limit=20')
export const fetchSession = (id: LiveSessionId) => api().get<LiveSession>(session(id))
/** For the host, also after the end. */
export const fetchSummary = (id: LiveSessionId) =>
  api().get<Partial<LiveSessionSummary> | null>(`${session(id)}/summary`)

/** The signed-in person's own stream, if there is one. */
export const fetchHosted = () => api().get<LiveSession | null>('/api/live/sessions/host/active')
export const createSession = (wish: LiveSessionCreateRequest, options?: RequestOptions) =>
  api().post<LiveSession | null>('/api/live/sessions', wish, { ...now, ...options })
export const setGoal = (
  id: LiveSessionId,
  goal: { goal_title: string; goal_coin_target: number },
  options?: RequestOptions,
) => api().post(`${session(id)}/goal`, goal, { ...now, ...options })
export const endSession = (id: LiveSessionId) => api().patch(`${session(id)}/end`, {}, now)

/** Opens a private session to the person who holds its link. */
export const redeemLink = (id: LiveSessionId, token: string) =>
  api().post<{ status?: string } | null>(`${session(id)}/redeem-link`, { token }, now)
/** What opens a private session of one's own to others. */
export const fetchShareToken = (id: LiveSessionId) =>
  api().post<{ token?: string } | null>(`${session(id)}/share-link`, {}, now)

/** A paid request to the host. */
export const askVip = (id: LiveSessionId, request: VipRequest) =>
  api().post<{ spotlight_request_id?: number } | null>(`${session(id)}/vip-requests`, request, now)

/** For administrators. */
export const terminateSession = (id: LiveSessionId) =>
  api().post(`/api/live/admin/sessions/${segment(id)}/terminate`, { reason: 'admin_action' }, now)
