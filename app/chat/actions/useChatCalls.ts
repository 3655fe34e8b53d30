/*
 * Decides whether a call to the chat partner may start, from a preflight answer that is fetched
 * during setup and kept in shared state. A call then goes out, opens the match gate or ends in a
 * toast. A like updates the same state, so a fresh match unlocks calls before the backend is asked
 * again. A call handed over by another screen waits for the connection and the first preflight,
 * then takes the same path.
 */
import { ref, shallowRef } from 'vue'
import { readPreflight } from '#core/calls/api.ts'
import type { CallPreflight, CallType } from '#core/records/calls.ts'
import { within } from '#core/time/within.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useToast } from '#ui/useToast.ts'
import { useCall } from '../../calls/useCall.ts'
import { useCallIntent } from '../../calls/useCallIntent.ts'
import { useHaptics } from '../../native/haptics.ts'
import type { ChatPartner } from '../usePartner.ts'

/** Milliseconds that a call from another screen waits for the connection. */
const PATIENCE = 3000

/** Calls to the other person of the chat, and what they ask for first. */
export function useChatCalls(partner: ChatPartner) {
  const { initiateCall } = useCall()
  const { impact, tap } = useHaptics()
  const toast = useToast()
  const isLeft = useIsLeft()
  const preflight = shallowRef<CallPreflight | null>(null)
  const isMatchGateOpen = ref(false)

  async function askPreflight() {
    if (!partner.secureId) return
    // A failed request becomes null, and a reply without a boolean can_call is ignored too, so the
    // last known preflight stays in place.
    const reply = await readPreflight(partner.secureId).catch(() => null)
    if (typeof reply?.can_call === 'boolean') preflight.value = reply
  }

  /** Where nothing is known, the backend decides. */
  function call(type: CallType) {
    // Without a preflight can_call counts as true and the call is tried. A refusal for a reason
    // other than the two below also falls through to the last branch.
    const { can_call = true, reason } = preflight.value ?? {}
    if (!can_call && reason === 'match_required') isMatchGateOpen.value = true
    else if (!can_call && reason === 'not_accepting')
      toast.show(`${partner.name || 'This user'} isn't accepting calls right now.`, 'info')
    else if (partner.userId) {
      const { userId, name, avatar, secureId: profileSecureId } = partner
      void impact('medium')
      void initiateCall(userId, type, { name, avatar, profileSecureId })
    }
  }

  function openMatchGate() {
    void tap()
    if (preflight.value?.is_match) toast.show("You've matched — calls are unlocked 🎉", 'success')
    else isMatchGateOpen.value = true
  }
  function onLiked(isMatch: boolean) {
    // A shallowRef notices only a new value, hence the copy instead of changed fields. With no
    // preflight yet there is nothing to patch.
    if (preflight.value)
      preflight.value = {
        ...preflight.value,
        has_liked: true,
        is_match: isMatch,
        ...(isMatch && { can_call: true, reason: null }),
      }
    if (isMatch) void askPreflight()
  }

  /** The call that another screen has handed over. */
  async function takeCall(asking: Promise<void>) {
    const type = useCallIntent().takeCallIntent(partner.secureId)
    if (!type) return
    const manager = window.GlobalSocketManager
    if (manager && !manager.socket) await within(PATIENCE, manager.readyPromise)
    // call() reads the preflight, so the request begun at setup must have ended first; otherwise a
    // known refusal would be missed.
    await asking
    if (!isLeft()) call(type)
  }
  void takeCall(askPreflight())

  return {
    preflight,
    isMatchGateOpen,
    askPreflight,
    call,
    openMatchGate,
    onLiked,
  }
}
