import type { OwnTrustScore, TrustHistoryEntry, VerificationStatus } from '#core/records/trust.ts'

export const fetchScore = () => window.ApiUtils!.get<Partial<OwnTrustScore> | null>('/api/trust/score/me')
export const fetchVerificationStatus = () =>
  window.ApiUtils!.get<Partial<VerificationStatus> | null>('/api/trust/verification-status')
export const fetchHistory = () => window.ApiUtils!.get<TrustHistoryEntry[] | null>('/api/trust/history')
