/*
 * Shows trust scores, verification and history, and takes reports about people. The caller's own
 * score comes from ownTrustScore, while somebody else's is read from their public profile.
 */
import type { UserReport } from '#core/records/reports.ts'
import type { TrustScore } from '#core/records/trust.ts'
import { refuse, routes } from '../kit.ts'
import { publicProfile } from '../service/public-profile.ts'
import { report } from '../service/reports.ts'
import { trustHistory } from '../service/trust.ts'
import { ownTrustScore, verificationStatus } from '../service/trust-score.ts'

export default routes(on => {
  on.get('/api/trust/score/me', ({ world, me }) => ownTrustScore(world, me))
  on.get('/api/trust/verification-status', ({ world, me }) => verificationStatus(world, me))
  on.get('/api/trust/history', ({ world, me }) => trustHistory(world, me))

  on.get('/api/trust/score/:id', ({ world, me, params }): TrustScore => {
    const person = world.find({ profile_secure_id: params.id })
    if (!person) throw refuse(404, 'This person is no longer here.')
    // The profile is built for this viewer, so score, tier and badges here agree with what the
    // same viewer gets from publicProfile elsewhere.
    const { reputation_score, trust_tier, verification_badges } = publicProfile(world, person, me)
    return { score: reputation_score, tier: trust_tier, badges: verification_badges }
  })

  // The person can be named by either id, so both are optional here. The reply holds just the
  // report's id.
  on.post(
    '/api/trust/report',
    {
      report_type: 'text',
      description: 'text?',
      evidence_urls: 'list?',
      reported_user_id: 'number?',
      reported_profile_secure_id: 'text?',
    },
    ({ world, me, body }) => ({ report_id: report(world, me, body as UserReport).report_id }),
  )
})
