import type { VerificationBadges } from './people.ts'
import type { TrustTier } from './profile.ts'

/** Another person's trust record, as `/api/trust/score/{profile_secure_id}` sends it. */
export interface TrustScore {
  /** 0 to 100. */
  score: number
  tier: TrustTier
  badges: VerificationBadges
}

/** Points by category; `total` is the category's own sum. */
export interface TrustScoreDetails {
  verification: { total: number; email: number; phone: number; liveness: number; gov_id: number }
  community: {
    total: number
    date_rating_pts: number
    party_host_pts: number
    meet_again_pts: number
    avg_date_rating: number
    would_meet_again_pct: number
  }
  behavior: {
    total: number
    response_pts: number
    block_pts: number
    report_pts: number
    /** Points taken off, 0 or more. */
    noshow_penalty: number
    ghost_penalty: number
  }
  maturity: {
    total: number
    age_pts: number
    completeness_pts: number
    activity_pts: number
    account_age_days: number
  }
  spotlight: { total: number }
}

/** The person's own trust record: `/api/trust/score/me`. */
export interface OwnTrustScore {
  /** 0 to 100. */
  score: number
  tier: TrustTier
  details: TrustScoreDetails
  badges: VerificationBadges & { liveness_pending: boolean; gov_id_pending: boolean }
  /** Null at the top. */
  next_tier: TrustTier | null
  next_tier_pts_needed: number
  next_tier_threshold: number
  community_avg_score: number
  score_breakdown_max: Record<keyof TrustScoreDetails, number>
  profile_secure_id: string
}

interface ReviewedStep {
  completed: boolean
  pending: boolean
  rejection_reason: string | null
}
/** Reply of `/api/trust/verification-status`. */
export interface VerificationStatus {
  verifications: {
    email: { completed: boolean }
    phone: { completed: boolean }
    liveness: ReviewedStep
    gov_id: ReviewedStep
  }
  earned_verification_points: number
}

export interface TrustHistoryEntry {
  change_reason: string
  created_date: string
  old_score: number
  new_score: number
}

/** Realtime event `trust_score_changed`. */
export interface TrustScoreChange {
  delta: number
  old_score: number
  new_score: number
  /** Words with underscores between them. */
  reason: string
}
