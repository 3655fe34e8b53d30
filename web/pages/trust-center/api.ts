/*
 * Fetches the trust score, verification status and history. Replies may be null, and the first two
 * may lack fields, so callers must check.
 */
import { service } from '#core/page/service.ts'
import type { OwnTrustScore, TrustHistoryEntry, VerificationStatus } from '#core/records/trust.ts'

export const fetchScore = () => service.get<Partial<OwnTrustScore> | null>('/api/trust/score/me')
export const fetchVerificationStatus = () =>
  service.get<Partial<VerificationStatus> | null>('/api/trust/verification-status')
export const fetchHistory = () => service.get<TrustHistoryEntry[] | null>('/api/trust/history')
