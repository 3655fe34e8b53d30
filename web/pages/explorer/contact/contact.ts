import type { DiscoveryCardProfile } from '../search/card.ts'

// To be built: the ways to reach somebody. Other features call these.

/** Opens the chat with somebody, or their profile where only matches may write. */
export function goToMessage(_profile: DiscoveryCardProfile) {}
export function goToCall(_profile: DiscoveryCardProfile, _type: 'audio' | 'video' = 'video') {}
/** The call buttons of the profile modal. */
export function openCall(_type: 'audio' | 'video' = 'video') {}
export const isOpenContact = (profile?: DiscoveryCardProfile | null): boolean =>
  !!profile?.allow_direct_message && profile.allow_direct_call
/** Once a page; more calls do nothing. */
export async function loadGiftCatalogAndWallet() {}
