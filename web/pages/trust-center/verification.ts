import type { VerificationStatus } from '#core/records/trust.ts'
import { tabKeys } from '#core/storage/session.ts'
import { asFields, asNumber, asText, type OwnScore } from '#core/trust/own-score.ts'

const rows = [
  { key: 'email', label: 'Email Verified', pts: 5, page: null },
  { key: 'phone', label: 'Phone Verified', pts: 5, page: 'phone-binding-verification' },
  { key: 'liveness', label: 'Liveness Check', pts: 10, page: 'anti-deepfake-liveness-check' },
  { key: 'gov_id', label: 'Government ID', pts: 15, page: 'official-identity-scan' },
] as const

/** Only these two are looked at by somebody, who may refuse. */
const isReviewed = (key: string) => key === 'liveness' || key === 'gov_id'

export function verificationItems({ verifications }: Partial<VerificationStatus>) {
  return rows.map(row => {
    const { completed, pending, rejection_reason } = asFields(asFields(verifications)[row.key])
    return {
      ...row,
      completed: !!completed,
      pending: isReviewed(row.key) && !!pending,
      rejectionReason: isReviewed(row.key) ? asText(rejection_reason) : null,
    }
  })
}

export const earnedVerificationPts = (
  { earned_verification_points: earned }: Partial<VerificationStatus>,
  { details }: OwnScore,
): number => earned ?? asNumber(details.verification.total)

/** Opens a check as a step of its own, rather than as one of a sign-up. */
export function goToVerify(page: string | null) {
  // With the mark of a sign-up that was left, the number would go to that account.
  if (page === 'phone-binding-verification') sessionStorage.removeItem(tabKeys.draftToken)
  if (page) window.NavigationUtils?.navigateTo(page, { from: 'trust-center' })
}
