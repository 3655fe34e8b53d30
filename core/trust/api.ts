import { service } from '../page/service.ts'

// The person's own records come in several shapes: whoever shows them reads them.

export const fetchOwnScore = () => service.get<unknown>('/api/trust/score/me')
export const fetchOwnVerification = () => service.get<unknown>('/api/trust/verification-status')
export const fetchTrustHistory = () => service.get<unknown>('/api/trust/history')
