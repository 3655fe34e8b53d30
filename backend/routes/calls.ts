import type { CallPreflight, CallRejectReason } from '#core/records/calls.ts'
import { refuse, routes } from '../kit.ts'
import { policyAgainst } from '../service/call-policy.ts'
import { hasLiked, isMatch } from '../service/likes.ts'

const REASONS: Partial<Record<CallRejectReason, CallPreflight['reason']>> = {
  privacy_matches_only: 'match_required',
  privacy_nobody: 'not_accepting',
  gift_required: 'gift_required',
}

export default routes(on => {
  on.get('/api/calls/preflight/:id', ({ world, me, params }): CallPreflight => {
    const callee = world.find({ profile_secure_id: params.id })
    if (!callee) throw refuse(404, 'Profile not found')
    const against = policyAgainst(world, me, callee)?.reason
    return {
      can_call: !against,
      reason: (against && REASONS[against]) ?? null,
      has_liked: hasLiked(world, me, callee),
      is_match: isMatch(world, me, callee),
    }
  })
})
