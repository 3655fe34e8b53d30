import { isUnclear } from '#core/errors/unclear.ts'
import { service } from '#core/page/service.ts'
import type {
  IdVendorSession,
  IdVendorStatus,
  IdVerificationStatus,
  LivenessFrameResult,
} from '#core/records/verification.ts'
import { segment } from '#core/text/segment.ts'
import { reviewOf } from '#core/verification/review.ts'
import { apiBase } from '#web/http/api-base.ts'

/** Milliseconds that a photo of a document may take: it has several megabytes. */
const PHOTO_LIMIT = 60_000

const post = <T>(path: string, body?: unknown, timeoutMs?: number): Promise<T> =>
  service.post<T>(path, body, { ...(timeoutMs && { timeoutMs }) })

/** Nobody waits for it, and it may fail. */
export function announceLivenessCheck() {
  const token = window.AuthUtils?.getStoredToken()
  if (!token) return
  const headers = { Authorization: `Bearer ${token}` }
  void fetch(`${apiBase('keep')}/api/verify/liveness-started`, { method: 'POST', headers }).catch(() => {})
}
export const startLivenessSession = async () =>
  (
    await post<{ session_id: string }>('/api/auth/liveness/init', {
      provider: window.AppConfig?.LIVENESS_PROVIDER || 'custom',
    })
  ).session_id
export const sendLivenessFrame = (session_id: string, frame: string, timestamp: number) =>
  post<Partial<LivenessFrameResult>>('/api/auth/liveness/analyze', { session_id, frame, timestamp })

export const askForVendor = () => post<IdVendorSession>('/api/verify/id')
export const readVendorStatus = (applicant: string) =>
  service.get<IdVendorStatus>(`/api/verify/status/${segment(applicant)}`)

export async function sendIdPhoto(id_image: string): Promise<Partial<IdVerificationStatus>> {
  try {
    return await post('/api/auth/verify-id', { id_image, format: 'base64' }, PHOTO_LIMIT)
  } catch (error) {
    // Photos take long, and only the answer may have got lost: the review knows whether this one arrived.
    const known = isUnclear(error) ? await readIdStatus().catch(() => null) : null
    if (known && ['pending', 'approved'].includes(reviewOf(known.status) ?? '')) return known
    throw error
  }
}
export const readIdStatus = () => service.get<Partial<IdVerificationStatus> | null>('/api/verify/user-status')
