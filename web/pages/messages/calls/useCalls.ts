import { onBeforeUnmount, watch } from 'vue'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { newConversation } from '../start/open-named.ts'
import { state } from '../state.ts'
import { closeMatchGate, fetchCallPreflight, hasMatchRequest, known } from './gate.ts'
import { forgetEarlier, noteAnswer, openCaller, openEarlier } from './meanwhile.ts'
import { tellHere } from './outcomes.ts'
import { callManager, endRest, startCall } from './start.ts'

const isEditable = (element: Element | null) =>
  element instanceof HTMLElement && (element.isContentEditable || element.matches('input, textarea, select'))

/** A call can be ended and muted by a key, whatever has the focus. */
function onKey(event: KeyboardEvent) {
  const calls = callManager()
  if (!calls?.isInActiveCall()) return
  if (event.key === 'Escape') {
    // Meant for what lies open on the page, or for whoever rings.
    if (calls.isInActiveMinimizedCall?.() || calls.currentIncomingCall) return
    event.preventDefault()
    calls.endActiveCall()
  } else if (event.key.toLowerCase() === 'm' && !event.ctrlKey && !event.metaKey && !event.altKey) {
    if (isEditable(document.activeElement)) return
    event.preventDefault()
    calls.toggleMute()
  }
}

/** The page as it was before the call. */
export function endCall() {
  endRest()
  openEarlier()
}

/** What this page does about calls, as long as it is there. On all others, the call manager is alone with them. */
export function useCalls() {
  useWindowEvent('keydown', onKey, { capture: true })
  useWindowEvent('call-accepted', ({ detail }) => noteAnswer(detail))
  useWindowEvent('lu:layers-changed', () => {
    if (callManager()?.isInActiveMinimizedCall?.()) openCaller()
  })
  useWindowEvent('call-outcome', event => {
    const { outcome, callee, callType } = event.detail
    event.preventDefault()
    tellHere(outcome, callee, callType)
    // Somebody else may have rung in vain meanwhile.
    if (callManager()?.isInActiveCall()) return
    endCall()
  })
  useWindowEvent('call-gift-sent', ({ detail: { callType, callee } }) => {
    const { userId: user_id, profileSecureId: profile_secure_id } = callee
    const person = { user_id, profile_secure_id, nick_name: callee.nickname }
    void startCall(callType, newConversation({ ...person, primary_photo_url: callee.profileImage }))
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
