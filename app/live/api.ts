import { useApi } from '../session/useApi.ts'

const api = useApi()

/** How many people are live now; nothing when the reply doesn't say. */
export const countActiveSessions = async () =>
  (await api.get<{ total_count?: number }>('/api/live/sessions/active?skip=0&limit=1')).total_count

/** Opens a private session to the person who holds its link. */
export const redeemLink = (sessionId: number, token: string) =>
  api.post<{ status?: string }>(`/api/live/sessions/${sessionId}/redeem-link`, { token })
