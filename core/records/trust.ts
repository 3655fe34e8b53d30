import type { VerificationBadges } from './people.ts'
import type { TrustTier } from './profile.ts'

/** Another person's trust record, as `/api/trust/score/{profile_secure_id}` sends it. */
export interface TrustScore {
  /** 0 to 100. */
  score: number
  tier: TrustTier
  badges: VerificationBadges
}
