import { isUnclear } from '../errors/unclear.ts'
import { service, type Way } from '../page/service.ts'
import type {
  ConsentRecord,
  IdVerificationRequest,
  IdVerificationStatus,
  LivenessFrameResult,
} from '../records/verification.ts'
import { segment } from '../text/segment.ts'
import { allowRetake } from './retake.ts'
import { reviewOf } from './review.ts'

/** Milliseconds that photos of a document may take: each has several megabytes. */
const PHOTOS_LIMIT = 60_000

const CONSENT = '/api/consent'
export const fetchConsents = async () =>
  (await service.get<{ consents?: ConsentRecord[] } | null>(CONSENT))?.consents ?? []
export const grantBiometric = () => service.post(CONSENT, { consent_type: 'biometric', granted: true })

/** Nobody waits for it, and it may fail. */
export const announceFaceCheck = ({ post }: Way = service) =>
  void post('/api/verify/liveness-started', {}).catch(() => {})
/** Resolves to the id of the new check. */
export const startFaceCheck = async (provider = 'custom') =>
  (await service.post<{ session_id: string }>('/api/auth/liveness/init', { provider })).session_id
export const sendFrame = (session_id: string, frame: string, timestamp: number) =>
  service.post<Partial<LivenessFrameResult>>('/api/auth/liveness/analyze', { session_id, frame, timestamp })
export const readFaceVerdict = async (id: string) =>
  (await service.get<{ status?: string } | null>(`/api/auth/liveness/status/${segment(id)}`))?.status

type Review = Partial<IdVerificationStatus> | null
/** How the check of one's document stands. */
export const readDocumentStatus = ({ get }: Way = service) => get<Review>('/api/verify/user-status')
/** Null when the photos were taken without a word on how they fare. */
export async function sendDocument(photos: IdVerificationRequest): Promise<Review> {
  try {
    return await service.post('/api/auth/verify-id', photos, { timeoutMs: PHOTOS_LIMIT })
  } catch (error) {
    // Photos take long, and only the answer may have got lost: the review knows whether they arrived.
    const known = isUnclear(error) ? await readDocumentStatus().catch(() => null) : null
    if (['pending', 'approved'].includes(reviewOf(known?.status) ?? '')) return known
    if (error instanceof SyntaxError) return null
    throw error
  }
}
/** Allows another try after a refused document. */
export const resetVerification = (way: Way = service) =>
  allowRetake(
    () => way.post('/api/verify/reset'),
    () => readDocumentStatus(way),
  )
