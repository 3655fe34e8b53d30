import { changeParty, partyOf } from '#core/parties/own-parties.ts'
import type { Party } from '#core/records/parties.ts'
import { isTier, tierOfScore, tierVariable } from '#core/trust/tiers.ts'
import { goTo } from '#web/navigation/go-to.ts'

/** The tier that stands in the record, else the one of the host's trust score; none where nobody knows either. */
export function deriveHostTier({ host_trust_tier, host_reputation }: Partial<Party>): string | null {
  return host_trust_tier || (host_reputation == null ? null : tierOfScore(host_reputation))
}

/** Stands on the dark seal only. A tier that nobody knows here looks like a new one. */
export const trustTierColour = (tier: string) => `var(${tierVariable(isTier(tier) ? tier : 'new')})`

/** The dialog of all pages lets choose a gift, pays it and tells how that went. */
export function sendFlowerToHost(party?: Party) {
  if (!party?.host_profile_secure_id) return
  const { party_id, host_profile_secure_id, host_nickname } = party
  if (!window.GiftingUtils) return window.ToastUtils?.show('Gift feature loading...', 'info')
  void window.GiftingUtils.openGiftModal({
    receiverSecureId: host_profile_secure_id,
    receiverName: host_nickname || 'the host',
    onSuccess() {
      const { host_gifts_received_count: count = 0 } = partyOf(party_id).value.value ?? party
      changeParty(party_id, { host_gifts_received_count: count + 1 })
    },
  })
}

export const messageHost = ({ host_profile_secure_id, host_nickname }: Party) =>
  goTo('messages', { with: host_profile_secure_id || host_nickname })
