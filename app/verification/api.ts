import { shortText } from '#core/errors/short-text.ts'
import type { ApiErrorShape, RequestOptions } from '#core/globals/session.ts'
import type {
  ConsentRecord,
  IdVerificationRequest,
  IdVerificationStatus,
  LivenessFrameResult,
} from '#core/records/verification.ts'
import { segment } from '#core/text/segment.ts'
import { needNetwork } from '../session/need-network.ts'
import { useApi } from '../session/useApi.ts'

/** Milliseconds that photos of a document may take. */
const PHOTOS_LIMIT = 60_000

const { get, post } = useApi()

/** Pictures of a face or a document go out now or not at all: they must not wait in a queue for the network. */
async function postNow<T>(path: string, body: unknown, options?: RequestOptions): Promise<T> {
  needNetwork()
  return post<T>(path, body, options)
}

export const readConsents = async () =>
  (await get<{ consents?: ConsentRecord[] } | null>('/api/consent'))?.consents ?? []
export const grantFaceScans = () => postNow('/api/consent', { consent_type: 'biometric', granted: true })

/** Resolves to the id of the new check. */
export const startFaceCheck = async () =>
  (await postNow<{ session_id: string }>('/api/auth/liveness/init', { provider: 'custom' })).session_id
export const sendFrame = (session_id: string, frame: string, timestamp: number) =>
  postNow<Partial<LivenessFrameResult>>('/api/auth/liveness/analyze', { session_id, frame, timestamp })
export const readFaceVerdict = async (id: string) =>
  (await get<{ status?: string } | null>(`/api/auth/liveness/status/${segment(id)}`))?.status
/** Nobody waits for it, and it may fail. */
export const announceFaceCheck = () => void postNow('/api/verify/liveness-started', {}).catch(() => {})

/** Null when the photos were taken without a word on how they fare. */
export const sendDocument = (photos: IdVerificationRequest) =>
  postNow<Partial<IdVerificationStatus>>('/api/auth/verify-id', photos, { timeoutMs: PHOTOS_LIMIT }).catch(
    error => {
      if (error instanceof SyntaxError) return null
      throw error
    },
  )
export const readDocumentStatus = () => get<Partial<IdVerificationStatus> | null>('/api/verify/user-status')

/** Allows another try after a refused document. */
export const resetVerification = () => post('/api/verify/reset')

/** What the backend says of a refusal, if it is short enough to be meant for people. */
export function shortDetail(error: unknown, otherwise: string): string {
  const { detail } = (error ?? {}) as ApiErrorShape
  // That is what the shared module says of a reply that it cannot read.
  return detail === 'Request failed' ? otherwise : shortText(detail, otherwise)
}
