import { shallowReactive } from 'vue'
import { goToMessage } from '../contact/contact.ts'
import type { DiscoveryCardProfile } from '../search/card.ts'

export interface Celebration {
  profile: DiscoveryCardProfile
  myPhotoUrl: string | null
  shared_interest_names: readonly string[]
}
export const match = shallowReactive({ celebration: null as Celebration | null })

export async function showMatchCelebration(profile: DiscoveryCardProfile, shared?: readonly string[] | null) {
  // "Matches only" lets this person write from now on.
  profile.allow_direct_message = true
  const own = await window.ProfileCache?.getProfile().catch(() => null)
  match.celebration = {
    profile,
    myPhotoUrl: own?.primary_photo_url ?? null,
    shared_interest_names: shared ?? [],
  }
}
export function closeMatchCelebration() {
  match.celebration = null
}
export function goToMessageFromMatch() {
  const profile = match.celebration?.profile
  closeMatchCelebration()
  if (profile) goToMessage(profile)
}
