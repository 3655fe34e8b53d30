/*
 * Explains a person's single stored score as a breakdown that adds up plausibly. Verifications
 * count with fixed points, and what remains of the score is split among the other parts and then
 * again within them. The owner's view joins this with their tier, badges and the average of
 * everybody. The verification view takes its points from the same breakdown, so both show the same
 * total.
 */
import type { OwnTrustScore, TrustScoreDetails, VerificationStatus } from '#core/records/trust.ts'
import type { Person, World } from '../world.ts'
import { documentState } from './documents.ts'
import { publicProfile } from './public-profile.ts'
import { tierAbove } from './trust.ts'

const DAY = 24 * 3600_000
/**
 * These add up to 110, more than the highest score of 100. The 35 for verification equals the sum
 * of its four checks.
 */
const MOST = { verification: 35, community: 30, behavior: 20, maturity: 15, spotlight: 10 }

/** Shares points out in proportion to the most that each part can take, in whole points. */
function share<K extends string>(points: number, most: Record<K, number>): Record<K, number> {
  const parts = Object.entries<number>(most)
  // Points beyond what all parts can hold together are cut off.
  let room = parts.reduce((sum, [, max]) => sum + max, 0)
  let left = Math.min(points, room)
  const shares = parts.map(([name, max]) => {
    // Each part takes its proportion of what is left, so rounding is evened out by the later ones
    // and the last takes the exact remainder. 40 points over 30, 20, 15 and 10 give 16, 11, 8 and
    // 5.
    const part = Math.min(max, Math.round((left * max) / room))
    left -= part
    room -= max
    return [name, part]
  })
  return Object.fromEntries(shares)
}

/** The samples know their score only: what verifications don't explain is shared out among the rest. */
function detailsOf(world: World, { profile }: Person): TrustScoreDetails {
  const verification = {
    email: profile.email_verified ? 5 : 0,
    phone: profile.phone_verified ? 5 : 0,
    liveness: profile.liveness_verified ? 10 : 0,
    gov_id: profile.is_verified_identity ? 15 : 0,
  }
  const verified = Object.values(verification).reduce((sum, points) => sum + points)
  const { verification: _, ...others } = MOST
  // A score of 60 with email, phone and liveness verified leaves 60 - 20 = 40 to share. If the
  // verifications are worth more than the score, nothing is left and the other parts are 0.
  const rest = share(Math.max(0, (profile.reputation_score ?? 0) - verified), others)
  // The maximums here add up to the 30 of the whole part. 16 points become 8, 5 and 3, which read
  // as an average rating of about 2.7 and 60 percent who would meet again.
  const community = share(rest.community, { date_rating_pts: 15, party_host_pts: 10, meet_again_pts: 5 })
  return {
    verification: { total: verified, ...verification },
    community: {
      total: rest.community,
      ...community,
      avg_date_rating: community.date_rating_pts / 3,
      would_meet_again_pct: community.meet_again_pts * 20,
    },
    behavior: {
      total: rest.behavior,
      ...share(rest.behavior, { response_pts: 5, block_pts: 5, report_pts: 5 }),
      noshow_penalty: 0,
      ghost_penalty: 0,
    },
    maturity: {
      total: rest.maturity,
      ...share(rest.maturity, { age_pts: 7, completeness_pts: 5, activity_pts: 3 }),
      account_age_days: Math.floor((world.now() - Date.parse(profile.created_date ?? '')) / DAY),
    },
    spotlight: { total: rest.spotlight },
  }
}

export function ownTrustScore(world: World, person: Person): OwnTrustScore {
  const { reputation_score: score, trust_tier, verification_badges } = publicProfile(world, person, person)
  // From 80 on there is no higher tier, and the threshold of 0 makes the points needed 0 as well.
  // A score of 65 needs 15 more to reach 80.
  const [next_tier_threshold, next_tier] = tierAbove(score) ?? [0, null]
  // Includes the person themselves, and counts somebody without a score as 0.
  const scores = world.people.map(({ profile }) => profile.reputation_score ?? 0)
  return {
    score,
    tier: trust_tier,
    details: detailsOf(world, person),
    badges: {
      ...verification_badges,
      liveness_pending: false,
      gov_id_pending: documentState(world, person).status === 'pending',
    },
    next_tier,
    next_tier_pts_needed: Math.max(0, next_tier_threshold - score),
    next_tier_threshold,
    community_avg_score: Math.round(scores.reduce((sum, one) => sum + one, 0) / scores.length),
    score_breakdown_max: MOST,
    profile_secure_id: person.profile_secure_id,
  }
}

export function verificationStatus(world: World, person: Person): VerificationStatus {
  const { email_verified, phone_verified, liveness_verified } = person.profile
  // The state of the ID shown here comes from the document, while its points in the total come
  // from the identity flag on the profile.
  const { status, rejection_reason } = documentState(world, person)
  return {
    verifications: {
      email: { completed: !!email_verified },
      phone: { completed: !!phone_verified },
      liveness: { completed: !!liveness_verified, pending: false, rejection_reason: null },
      gov_id: {
        completed: status === 'approved',
        pending: status === 'pending',
        rejection_reason: rejection_reason ?? null,
      },
    },
    earned_verification_points: detailsOf(world, person).verification.total,
  }
}
