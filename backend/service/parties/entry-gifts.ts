import { refuse } from '../../kit.ts'
import type { World } from '../../world.ts'
import { anyItemOf, giftsOf, type SentGift } from '../gifts.ts'
import { book, giftEarned } from '../wallet.ts'
import { hasBegun, isOver, type JoinRequest, type KeptParty, LATEST } from './kept.ts'

export const isUnpaid = ({ details }: KeptParty, request?: JoinRequest) =>
  !!details.required_gift_item_id && !request?.gift

/** Takes the gift out of the guest's wallet. The host gets it when the party begins. */
export function takeGift(world: World, party: KeptParty, request: JoinRequest) {
  const { required_gift_item_id } = party.details
  const item = required_gift_item_id && anyItemOf(world, required_gift_item_id)
  if (!item) throw refuse(409, 'This party asks for no gift any more.')
  const gift: SentGift = {
    id: world.newId(),
    from: request.by.user_id,
    to: party.host.user_id,
    item,
    message: null,
    at: world.now(),
  }
  book(world, request.by, { type: 'entry_gift', coins: -item.price_cents, gift })
  request.gift = gift
  settle(world, party, request, gift)
}

/** Gives an entry gift back, unless the host has got it already. */
export function refund(world: World, request: JoinRequest) {
  const { gift, by } = request
  if (!gift || giftsOf(world).includes(gift)) return
  request.gift = undefined
  book(world, by, { type: 'entry_gift_refund', coins: gift.item.price_cents, gift })
}

/** Guests' gifts go to the host as the party begins; whoever was not let in until its end gets theirs back. */
function settle(world: World, party: KeptParty, request: JoinRequest, gift: SentGift) {
  // It was given back meanwhile.
  if (request.gift !== gift) return
  if (hasBegun(world, party) && request.status === 'approved' && !party.host.isGone) {
    book(world, party.host, giftEarned(gift))
    giftsOf(world).push(Object.assign(gift, { at: world.now(), opened_at: world.now() }))
  } else if (isOver(world, party)) refund(world, request)
  else {
    // The host may move the party: the time is looked at again.
    const next = hasBegun(world, party) ? party.at + LATEST : party.at
    world.after(next - world.now() + 1, () => settle(world, party, request, gift))
  }
}
