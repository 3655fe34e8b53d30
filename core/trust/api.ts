import { service, type Way } from '../page/service.ts'
import type { FeatureGateStatus } from '../records/gates.ts'

/** What the service lets this person do. */
export const fetchGates = ({ get }: Way = service) =>
  get<FeatureGateStatus | null>('/api/trust/feature-gates')

// The person's own records come in several shapes: whoever shows them reads them.

export const fetchOwnScore = () => service.get<unknown>('/api/trust/score/me')
export const fetchOwnVerification = () => service.get<unknown>('/api/trust/verification-status')
export const fetchTrustHistory = () => service.get<unknown>('/api/trust/history')
