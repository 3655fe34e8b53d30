import type { Listeners } from '#core/globals/realtime.ts'
import { useProfile } from '../session/useProfile.ts'
import { useFeatureGates } from '../trust/useFeatureGates.ts'
import { useVerificationResult } from './verdict/useVerificationResult.ts'

export default {
  // Points open gates, and so does the check that they are for, on whichever device it was passed.
  trust_score_changed: () => void useFeatureGates().refresh(true),
  verification_result(verdict) {
    useVerificationResult().show(verdict)
    if (verdict.result !== 'approved') return
    // The points and the badge that came with it.
    void useProfile().loadProfile(true)
    void useFeatureGates().refresh(true)
  },
} satisfies Listeners
