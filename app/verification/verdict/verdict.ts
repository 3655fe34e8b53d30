/*
 * Turns a verdict from the backend into the words and choices that a screen shows, told apart by
 * `passed`.
 */
import type { VerificationResult } from '#core/records/verification.ts'

/** Reasons that a better photo or another document can cure, for when the backend doesn't say. */
const CURABLE = [
  'blurry',
  'blur',
  'poor quality',
  'image quality',
  'document expired',
  'expired',
  'unreadable',
]

export function describeVerdict(verdict: VerificationResult) {
  const { type, rejection_reason, retryable, old_score, new_score, delta, tier, tier_crossed } = verdict
  // A `delta` that is 0, negative or missing gives no score, so a loss of points isn't shown.
  if (verdict.result === 'approved')
    return {
      passed: true as const,
      title: type === 'gov_id' ? 'Identity Verified!' : 'Liveness Verified!',
      text: 'Your verification is confirmed.',
      score: delta && delta > 0 ? { before: old_score, after: new_score, gained: delta } : null,
      tier: tier_crossed && tier ? tier.charAt(0).toUpperCase() + tier.slice(1) : null,
    }
  // An empty reason contains none of the words, so without `retryable` no retake is offered. A
  // boolean from the backend wins over the words, false too.
  const reason = rejection_reason?.toLowerCase() ?? ''
  return {
    passed: false as const,
    title: 'Verification needs a retry',
    text: `${rejection_reason || 'Check your lighting and try again.'}\n\nSumsub handles all reviews — you can try again any time.`,
    canRetake: typeof retryable === 'boolean' ? retryable : CURABLE.some(word => reason.includes(word)),
  }
}
