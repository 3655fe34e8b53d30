import { shallowRef } from 'vue'
import { readPreflight } from '#core/calls/api.ts'
import { useToast } from '#ui/useToast.ts'
import { canCallNow } from '#web/calls/can-call.ts'
import { direct } from '#web/http/direct.ts'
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

/** The call whose conditions are being asked for, which may take a while. */
export const preparedCall = shallowRef<{ profile: DiscoveryCardProfile; type: CallType }>()

/** The call buttons of the profile modal. */
export async function openCall(type: CallType = 'video') {
  const profile = state.selectedProfile
  if (!profile || preparedCall.value?.profile === profile || !mayContact()) return
  const { call_gift_min_cents: minimum, profile_secure_id: id } = profile
  if (!(minimum > 0)) return goToCall(profile, type)
  const call = { profile, type }
  preparedCall.value = call
  // A gift that was paid for a call that never came about still counts.
  const { reason } = await readPreflight(id, direct).catch(() => ({ reason: 'unknown' as const }))
  if (preparedCall.value === call) preparedCall.value = undefined
  if (state.selectedProfile !== profile) return
  if (reason === 'gift_required') {
    if (canCallNow()) openGiftCall(minimum, type)
  } else if (reason === 'match_required') sayMatchFirst()
  else if (reason === 'unknown') useToast().show('Could not start the call. Please try again.', 'error')
  else toMessages(id, type)
}
