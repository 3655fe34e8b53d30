import { onBeforeUnmount, watch } from 'vue'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { state } from '../state.ts'
import { closeMatchGate, fetchCallPreflight, hasMatchRequest, known } from './gate.ts'
import { forgetEarlier, openCaller, openEarlier } from './meanwhile.ts'
import { tellHere } from './outcomes.ts'
import { callManager, endRest, startCall } from './start.ts'

const isEditable = (element: Element | null) =>
  element instanceof HTMLElement && (element.isContentEditable || element.matches('input, textarea, select'))

/** A call can be ended and muted by a key, whatever has the focus. */
function onKey(event: KeyboardEvent) {
  const calls = callManager()
  if (!calls?.isInActiveCall()) return
  if (event.key === 'Escape') {
    event.preventDefault()
    calls.endActiveCall()
  } else if (event.key.toLowerCase() === 'm' && !event.ctrlKey && !event.metaKey && !event.altKey) {
    if (isEditable(document.activeElement)) return
    event.preventDefault()
    calls.toggleMute()
  }
}

/** What this page does about calls, as long as it is there. On all others, the call manager is alone with them. */
export function useCalls() {
  useWindowEvent('keydown', onKey, { capture: true })
  useWindowEvent('call-accepted', ({ detail }) => openCaller(detail))
  useWindowEvent('call-outcome', event => {
    const { outcome, callee, callType } = event.detail
    event.preventDefault()
    tellHere(outcome, callee, callType)
    // Somebody else may have rung in vain meanwhile.
    if (callManager()?.isInActiveCall()) return
    endRest()
    openEarlier()
  })
  useWindowEvent('call-gift-sent', ({ detail: { callType, profileSecureId } }) => {
    if (state.selectedConversation?.other_profile_secure_id === profileSecureId) void startCall(callType)
  })
  watch(
    () => hasMatchRequest.value && !known.callPreflight && state.selectedConversation?.other_user_id,
    isUnknown => {
      if (isUnknown && state.selectedConversation) void fetchCallPreflight(state.selectedConversation)
    },
  )
  onBeforeUnmount(() => {
    closeMatchGate()
    forgetEarlier()
  })
}
