import { isUnclear } from '#core/errors/unclear.ts'
import type {
  IdVerificationRequest,
  IdVerificationStatus,
  LivenessFrameResult,
} from '#core/records/verification.ts'
import { segment } from '#core/text/segment.ts'
import { allowRetake } from '#core/verification/retake.ts'
import { useApi } from '../session/useApi.ts'
import { readState } from './documents.ts'

/** Milliseconds that photos of a document may take. */
const PHOTOS_LIMIT = 60_000

const { get, post } = useApi()

/** Resolves to the id of the new check. */
export const startFaceCheck = async () =>
  (await post<{ session_id: string }>('/api/auth/liveness/init', { provider: 'custom' })).session_id
export const sendFrame = (session_id: string, frame: string, timestamp: number) =>
  post<Partial<LivenessFrameResult>>('/api/auth/liveness/analyze', { session_id, frame, timestamp })
export const readFaceVerdict = async (id: string) =>
  (await get<{ status?: string } | null>(`/api/auth/liveness/status/${segment(id)}`))?.status
/** Nobody waits for it, and it may fail. */
export const announceFaceCheck = () => void post('/api/verify/liveness-started', {}).catch(() => {})

/** Null when the photos were taken without a word on how they fare. */
export async function sendDocument(
  photos: IdVerificationRequest,
): Promise<Partial<IdVerificationStatus> | null> {
  try {
    return await post('/api/auth/verify-id', photos, { timeoutMs: PHOTOS_LIMIT })
  } catch (error) {
    // Photos take long, and only the answer may have got lost: the review knows whether they arrived.
    const status = isUnclear(error) ? await readDocumentStatus().catch(() => null) : null
    if (['pending', 'approved'].includes(readState(status))) return status
    if (error instanceof SyntaxError) return null
    throw error
  }
}
export const readDocumentStatus = () => get<Partial<IdVerificationStatus> | null>('/api/verify/user-status')

/** Allows another try after a refused document. */
export const resetVerification = () => allowRetake(() => post('/api/verify/reset'), readDocumentStatus)
