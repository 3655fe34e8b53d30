import type { CallRejection } from '#core/records/calls.ts'
import { slot } from '../kit.ts'
import type { Person, World } from '../world.ts'
import { isBlocked } from './blocks.ts'
import { giftsOf } from './gifts.ts'
import { isMatch } from './likes.ts'

/** Gifts that have opened their one call. */
const usedOf = slot(() => new Set<number>())

const openingGift = (world: World, caller: Person, callee: Person) =>
  giftsOf(world).find(
    gift =>
      gift.from === caller.user_id &&
      gift.to === callee.user_id &&
      gift.item.price_cents >= callee.settings.call_gift_min_cents &&
      !usedOf(world).has(gift.id),
  )

/** Why this person does not take calls from that one. */
export function policyAgainst(world: World, caller: Person, callee: Person): CallRejection | undefined {
  const { explorer_call_policy: policy, call_gift_min_cents } = callee.settings
  if (isBlocked(world, caller, callee)) return { reason: 'call_blocked' }
  if (policy === 'nobody') return { reason: 'privacy_nobody' }
  if (policy === 'matches_only' && !isMatch(world, caller, callee)) return { reason: 'privacy_matches_only' }
  if (policy === 'gift_required' && !openingGift(world, caller, callee))
    return { reason: 'gift_required', call_gift_min_cents, callee_name: callee.profile.nick_name }
}

/** A gift opens one call. It is used up by the answer, so that nobody pays for a ring. */
export function useGift(world: World, caller: Person, callee: Person) {
  if (callee.settings.explorer_call_policy !== 'gift_required') return
  const gift = openingGift(world, caller, callee)
  if (gift) usedOf(world).add(gift.id)
}
