import { useToast } from '#ui/useToast.ts'
import { openProfileModal } from '../person/profile.ts'
import type { DiscoveryCardProfile } from '../search/card.ts'
import { state } from '../state.ts'
import { passGate } from './gate.ts'
import { openGiftCall } from './gift-call.ts'
import { type CallType, toMessages } from './hand-over.ts'

const mayContact = () => passGate('message', 'message')

/** Whether anybody may write to somebody and call them. */
export const isOpenContact = (profile?: DiscoveryCardProfile | null): boolean =>
  !!profile?.allow_direct_message && profile.allow_direct_call

/** Opens the chat with somebody, or their profile where only matches may write: there they can be liked. */
export function goToMessage(profile: DiscoveryCardProfile) {
  if (!profile.allow_direct_message) {
    // From the profile itself there is nothing left to open.
    if (state.selectedProfile === profile) useToast().showOnce('Match first before sending a message', 'info')
    return openProfileModal(profile)
  }
  if (mayContact()) toMessages(profile.profile_secure_id)
}

const sayMatchFirst = () => useToast().showOnce('Match first before placing a direct call', 'info')

export function goToCall(profile: DiscoveryCardProfile, type: CallType = 'video') {
  if (!profile.allow_direct_call) return sayMatchFirst()
  if (mayContact()) toMessages(profile.profile_secure_id, type)
}

/** The call buttons of the profile modal. */
export function openCall(type: CallType = 'video') {
  const profile = state.selectedProfile
  if (!profile || !mayContact()) return
  if (profile.call_gift_min_cents > 0) openGiftCall(profile.call_gift_min_cents, type)
  else goToCall(profile, type)
}
