import type { FeatureGateStatus } from '#core/records/gates.ts'
import { useApi } from '../session/useApi.ts'

const api = useApi()

export const fetchGates = () => api.get<FeatureGateStatus | null>('/api/trust/feature-gates')

// The person's own record comes in several shapes: `center/record.ts` reads them.
export const fetchOwnScore = () => api.get<unknown>('/api/trust/score/me')
export const fetchOwnVerification = () => api.get<unknown>('/api/trust/verification-status')
export const fetchTrustHistory = () => api.get<unknown>('/api/trust/history')
