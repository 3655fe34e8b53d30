/*
 * Holds what a click on a match entry leads to: profile, messages, gift shop or explorer. Each
 * action goes through a global on `window`, and what happens when the entry has no id differs
 * between them.
 */
import { countFlower } from '#core/discovery/own-matches.ts'
import type { MatchListEntry } from '#core/records/discovery.ts'
import type { TrustTier } from '#core/records/profile.ts'
import { useToast } from '#ui/useToast.ts'

const TIER_DOT_CLASSES: Record<TrustTier, string> = {
  trusted: 'bg-green-500',
  established: 'bg-blue-500',
  building: 'bg-yellow-400',
  new: 'bg-slate-400',
  at_risk: 'bg-red-500',
}
/**
 * The own-property check keeps inherited names such as `toString` from being taken for a tier;
 * they and `undefined` get the colour of `new`.
 */
export const tierDotClass = (tier: unknown): string =>
  Object.hasOwn(TIER_DOT_CLASSES, String(tier)) ? TIER_DOT_CLASSES[tier as TrustTier] : TIER_DOT_CLASSES.new

export function viewProfile({ profile_secure_id, nickname, profile_photo }: MatchListEntry) {
  if (!profile_secure_id) return
  window.ProfileModal?.open({ profileSecureId: profile_secure_id, nickname, profileImage: profile_photo })
}

/**
 * Without an id this still opens the messages, only with nobody selected.
 */
export const messageUser = ({ profile_secure_id }: MatchListEntry) =>
  window.NavigationUtils?.navigateTo('messages', profile_secure_id ? { with: profile_secure_id } : {})

export function sendGift({ profile_secure_id: id, nickname }: MatchListEntry) {
  if (!id) return
  if (!window.GiftingUtils) return useToast().show('Gift shop loading...', 'info')
  void window.GiftingUtils.openGiftModal({
    receiverSecureId: id,
    receiverName: nickname || 'this person',
    // Counted only once the gift has gone through, not when the shop opens.
    onSuccess: () => countFlower(id),
  })
}

export const goExplorer = () => window.NavigationUtils?.navigateTo('explorer')
