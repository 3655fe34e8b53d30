import type { Listeners } from '#core/globals/realtime.ts'
import { useProfile } from '../session/useProfile.ts'
import { useFeatureGates } from '../trust/useFeatureGates.ts'
import { useVerificationResult } from './verdict/useVerificationResult.ts'

export default {
  verification_result(verdict) {
    useVerificationResult().show(verdict)
    if (verdict.result !== 'approved') return
    // The points and the badge that came with it.
    void useProfile().loadProfile(true)
    void useFeatureGates().refresh(true)
  },
} satisfies Listeners
