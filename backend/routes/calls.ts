/*
 * Tells a caller beforehand whether a call to somebody would be let through, and ends a call whose
 * page is closing. The preflight asks the call policy, reduces its refusal to the few reasons a
 * client is told, and adds how the two people stand to each other.
 */
import type { CallPreflight, CallRejectReason } from '#core/records/calls.ts'
import { refuse, routes } from '../kit.ts'
import { endCall } from '../realtime/calls.ts'
import { policyAgainst } from '../service/call-policy.ts'
import { hasLiked, isMatch } from '../service/likes.ts'
import { readToken } from '../sessions.ts'

/**
 * A refusal without an entry here still makes can_call false, but its reason is then null.
 */
const REASONS: Partial<Record<CallRejectReason, CallPreflight['reason']>> = {
  privacy_matches_only: 'match_required',
  privacy_nobody: 'not_accepting',
  call_blocked: 'not_accepting',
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

  // The last word of a page that closes during a call. Such a request carries no headers, so the token is in its body.
  on.post(
    '/api/calls/end-beacon',
    { call_id: 'any', duration: 'number', token: 'text' },
    ({ world, body }) => {
      // The route is open, so the person comes from the token in the body and not from `me`.
      endCall(world, readToken(world, body.token).person, String(body.call_id))
      return {}
    },
    { open: true },
  )
})
