import { dollars } from '../gifts/money.ts'
import type { Party, PartyGiftItem } from '../records/parties.ts'
import type { PartyRelation } from './relation.ts'

type Asked = Pick<Partial<Party>, 'user_request_status' | 'user_entry_gift_paid'>

/** Where a record doesn't say so, whoever was let in has paid. */
export const hasPaidEntry = ({ user_request_status: status, user_entry_gift_paid: paid }: Asked): boolean =>
  status === 'approved' ? paid !== false : status === 'pending' && paid === true

/** Why the entry gift can't be paid as it was shown: the host may have changed it since. Empty where it is the same. */
export function entryGiftNews(shown: PartyGiftItem, now: Party): string {
  const gift = now.required_gift_item
  if (now.user_entry_gift_paid) return 'Your entry gift is paid already.'
  if (!gift) return 'The host asks for no entry gift any more.'
  const isSame = gift.virtual_item_id === shown.virtual_item_id && gift.price_cents === shown.price_cents
  return isSame ? '' : `The host has changed the entry gift to ${gift.name}, ${dollars(gift.price_cents)}.`
}

/** What somebody can do next about a party. */
export type Step = 'host' | 'rate' | 'going' | 'pay' | 'pending' | 'waitlist' | 'declined' | 'join'

export function nextStep(party: Party, relation: PartyRelation | null, isPast: boolean): Step {
  if (party.is_host) return 'host'
  if (party.is_approved_guest || relation === 'approved') return isPast ? 'rate' : 'going'
  if (relation === 'pending' && party.required_gift_item && !party.user_entry_gift_paid) return 'pay'
  return relation === 'pending' || relation === 'waitlist' || relation === 'declined' ? relation : 'join'
}
