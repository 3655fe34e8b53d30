/*
 * Feeds the verification modal fixed results. `show` keeps a result until its button is pressed;
 * the three cover a rise of 15 from 45 to 60 into a new tier, a pass that adds nothing, and a
 * refusal with its reason.
 */
import type { VerificationResult } from '#core/records/verification.ts'
import type { Subject } from '../subject.ts'

const show = (result: VerificationResult) => () => window.VerificationResultModal?.show(result)

export default {
  title: 'Verdicts',
  buttons: {
    'New tier': show({
      type: 'gov_id',
      result: 'approved',
      old_score: 45,
      new_score: 60,
      delta: 15,
      tier: 'established',
      tier_crossed: true,
    }),
    Passed: show({ type: 'liveness', result: 'approved', old_score: 45, new_score: 45, delta: 0 }),
    Rejected: show({
      type: 'gov_id',
      result: 'rejected',
      rejection_reason: 'The photo of your document is blurred.',
    }),
  },
} satisfies Subject
