/*
 * Turns the backend's reply on a document into the outcome that the page acts on. Approvals share
 * one constant, while the others carry a reason where there is something to tell.
 */
import type { IdVerificationStatus } from '#core/records/verification.ts'
import { reviewOf } from '#core/verification/review.ts'

/** How the check of a document went. */
export interface IdScanOutcome {
  passed: boolean
  status: 'approved' | 'pending' | 'rejected' | 'failed' | 'unknown'
  reason?: string | null
}

export const approval: IdScanOutcome = { passed: true, status: 'approved' }

/** Only words that say so approve anybody; those that nobody knows refuse. */
export function mapVerificationResponse(reply: Partial<IdVerificationStatus> | null): IdScanOutcome {
  const { status, auto_approved, rejection_reason, message } = reply ?? {}
  const review = reviewOf(status)
  // Comes before the other cases, so auto_approved wins over a pending or rejected status; it has
  // to be exactly true, not merely truthy.
  if (review === 'approved' || auto_approved === true) return approval
  if (review === 'pending') return { passed: false, status: 'pending', reason: null }
  // The backend's own word is kept in lower case: "FAILED" becomes "failed".
  if (review === 'rejected')
    return {
      passed: false,
      status: String(status).toLowerCase() as 'rejected' | 'failed',
      reason: rejection_reason || message || 'ID verification was rejected. Please try again.',
    }
  return { passed: false, status: 'unknown', reason: message || 'Unexpected verification response.' }
}
