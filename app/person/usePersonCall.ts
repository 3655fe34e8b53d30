/*
 * Decides what a tap on a call button leads to: the gift sheet, the match gate or the call. `call`
 * weighs the person's terms and may wait for an answer about them; `startCall` skips the terms and
 * can be used once they are met. Both do nothing while `person` yields null.
 */
import { ref } from 'vue'
import type { CallType } from '#core/records/calls.ts'
import type { PublicProfile } from '#core/records/people.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useToast } from '#ui/useToast.ts'
import { useCall } from '../calls/useCall.ts'
import { missingForCall } from '../gifts/call-gift.ts'
import { useHaptics } from '../native/haptics.ts'

/** Calls from somebody's profile: what they ask for first, then the call itself. */
export function usePersonCall(person: () => PublicProfile | null, profileSecureId: string) {
  const { callState, initiateCall } = useCall()
  const isLeft = useIsLeft()
  const callType = ref<CallType>('video')
  const isGiftOpen = ref(false)
  const isGateOpen = ref(false)

  function startCall(type: CallType) {
    const callee = person()
    if (!callee) return
    // Checked here too, as a call may have begun while `call` was waiting.
    if (callState.value !== 'idle') return useToast().show('You are already in a call', 'info')
    void initiateCall(callee.user_id, type, {
      name: callee.nick_name || '',
      avatar: callee.primary_photo_url || '',
      profileSecureId: callee.profile_secure_id || profileSecureId,
    })
  }
  // Set during the question about the gift, so that a second tap doesn't ask again.
  let isAsking = false
  async function call(type: CallType) {
    const callee = person()
    if (!callee || isAsking) return
    void useHaptics().tap()
    callType.value = type
    // Who asks for a gift takes calls for it, whatever else is closed. It isn't asked for a call that can't start.
    if (callee.call_gift_min_cents > 0 && callState.value === 'idle') {
      isAsking = true
      const missing = await missingForCall(callee.profile_secure_id || profileSecureId)
      isAsking = false
      // The screen may be gone by now, and no call should start from it.
      if (isLeft()) return
      if (missing === 'gift') isGiftOpen.value = true
      else if (missing === 'match') isGateOpen.value = true
      else if (missing) startCall(type)
    } else if (callee.call_gift_min_cents > 0) startCall(type)
    else if (!callee.allow_direct_call) isGateOpen.value = true
    else startCall(type)
  }
  return { callType, isGiftOpen, isGateOpen, call, startCall }
}
