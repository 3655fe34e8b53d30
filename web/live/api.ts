import type { RequestOptions } from '#core/globals/session.ts'
import { service } from '#core/page/service.ts'
import type {
  ActiveLiveSessions,
  LiveSession,
  LiveSessionCreateRequest,
  LiveSessionId,
  LiveSessionSummary,
  VipRequest,
} from '#core/records/live.ts'
import { segment } from '#core/text/segment.ts'

const session = (id: LiveSessionId) => `/api/live/sessions/${segment(id)}`

/** Everybody who is live now, as far as the page has room. */
export const fetchActive = () =>
  service.get<Partial<ActiveLiveSessions> | null>('/api/live/sessions/active?limit=20')
export const fetchSession = (id: LiveSessionId) => service.get<LiveSession>(session(id))
/** For the host, also after the end. */
export const fetchSummary = (id: LiveSessionId) =>
  service.get<Partial<LiveSessionSummary> | null>(`${session(id)}/summary`)

/** The signed-in person's own stream, if there is one. */
export const fetchHosted = () => service.get<LiveSession | null>('/api/live/sessions/host/active')
export const createSession = (wish: LiveSessionCreateRequest, options?: RequestOptions) =>
  service.post<LiveSession | null>('/api/live/sessions', wish, options)
export const setGoal = (
  id: LiveSessionId,
  goal: { goal_title: string; goal_coin_target: number },
  options?: RequestOptions,
) => service.post(`${session(id)}/goal`, goal, options)
export const endSession = (id: LiveSessionId) => service.patch(`${session(id)}/end`, {})

/** Opens a private session to the person who holds its link. */
export const redeemLink = (id: LiveSessionId, token: string) =>
  service.post<{ status?: string } | null>(`${session(id)}/redeem-link`, { token })
/** What opens a private session of one's own to others. */
export const fetchShareToken = (id: LiveSessionId) =>
  service.post<{ token?: string } | null>(`${session(id)}/share-link`, {})

/** A paid request to the host. */
export const askVip = (id: LiveSessionId, request: VipRequest) =>
  service.post<{ spotlight_request_id?: number } | null>(`${session(id)}/vip-requests`, request)

/** For administrators. */
export const terminateSession = (id: LiveSessionId) =>
  service.post(`/api/live/admin/sessions/${segment(id)}/terminate`, { reason: 'admin_action' })
