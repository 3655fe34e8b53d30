import { shallowReactive } from 'vue'
import { useToast } from '#ui/useToast.ts'
import { goToMessage } from '../contact/contact.ts'
import type { DiscoveryCardProfile } from '../search/card.ts'

/** Milliseconds in which one goes before the next one comes. */
const CLOSING = 400

export interface Celebration {
  profile: DiscoveryCardProfile
  myPhotoUrl: string | null
  shared_interest_names: readonly string[]
}
export const match = shallowReactive({
  celebration: null as Celebration | null,
  /** The answer to a like may find the person on another page. */
  isPageLeft: false,
})
/** Whoever matched meanwhile: each has their moment. */
const waiting: Celebration[] = []
let closing: ReturnType<typeof setTimeout> | undefined

function showNext() {
  closing = undefined
  match.celebration = waiting.shift() ?? null
}

export async function showMatchCelebration(profile: DiscoveryCardProfile, shared?: readonly string[] | null) {
  // "Matches only" lets this person write from now on.
  profile.allow_direct_message = true
  const own = await window.ProfileCache?.getProfile().catch(() => null)
  if (match.isPageLeft)
    return useToast().show(`It's a match with ${profile.nickname || 'this person'}!`, 'success')
  waiting.push({
    profile,
    myPhotoUrl: own?.primary_photo_url ?? null,
    shared_interest_names: shared ?? [],
  })
  if (!match.celebration && !closing) showNext()
}
export function closeMatchCelebration() {
  match.celebration = null
  clearTimeout(closing)
  closing = setTimeout(showNext, CLOSING)
}
export function goToMessageFromMatch() {
  const profile = match.celebration?.profile
  closeMatchCelebration()
  if (profile) goToMessage(profile)
}
