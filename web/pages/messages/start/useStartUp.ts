import { onBeforeUnmount, onMounted, onScopeDispose, ref } from 'vue'
import { conversations } from '#core/chat/own-conversations.ts'
import { atSessionEnd } from '#core/page/session-end.ts'
import { blockedPeople } from '#core/person/own-blocks.ts'
import { useCurrent } from '#ui/useCurrent.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { storedToken } from '#web/session/tokens.ts'
import { answerAddress } from '../calls/start.ts'
import { resumeSending, sending } from '../composer/outgoing.ts'
import { stopCatchingUp } from '../connection/after-connect.ts'
import { initializeMessaging, leaveMessaging } from '../connection/connection.ts'
import { updateUnreadBadge } from '../conversations/list.ts'
import { forgetTyping } from '../conversations/presence.ts'
import { uploads } from '../files/upload.ts'
import { forgetConversation } from '../of-conversation.ts'
import { closeBlocked } from '../safety/blocking.ts'
import { loadModerationSettings } from '../safety/moderation.ts'
import { nobody, state } from '../state.ts'
import { restoreNotes } from '../voice/send.ts'
import { currentUser, isStillHere } from './current-user.ts'
import { byOwnWill } from './first-touch.ts'
import { greetFirstVisit } from './first-visit.ts'
import { followAddress, namedInAddress, openNamed, takeCall } from './open-named.ts'
import { startPolls } from './polls.ts'

/** The life of the page. */
export function useStartUp() {
  const isLeft = useIsLeft()
  const isListening = ref(false)
  useCurrent([conversations, blockedPeople], isListening)
  closeBlocked()
  let stopPolls: (() => void) | undefined
  let stopCall: (() => void) | undefined

  async function open() {
    // First of all: whatever happens while the first data loads is heard.
    await initializeMessaging()
    if (isLeft()) return leaveMessaging()
    isListening.value = true
    await conversations.refresh()
  }

  async function start() {
    const answer = window.ProfileCache?.ensureAuthenticated()
    let opening: Promise<void> | undefined
    // A good token tells who reads here: the list doesn't wait for the profile.
    if (window.AuthUtils?.isTokenValid(storedToken())) {
      state.currentUser = currentUser({})
      opening = open()
    }
    const profile = await answer
    if (isLeft()) return
    // Then the way leads to the sign-in, or there is nobody to show anything to.
    if (!profile) {
      await opening
      state.currentUser = nobody
      return
    }
    state.currentUser = currentUser(profile)
    opening ??= open()
    await Promise.all([window.FeatureGates?.ensureLoaded(), window.HeaderComponent?.ensureLoaded()])
    void window.GateModal?.handleResumeAction()
    greetFirstVisit()
    await opening
    if (isLeft()) return
    // The header may have come after the list.
    updateUnreadBadge()
    resumeSending()
    void restoreNotes()
    void loadModerationSettings()
    // The address is needed whole to tell.
    void byOwnWill()
    const call = takeCall()
    // Who has chosen somebody from the list by now stays there, and doesn't call them.
    const hasChosen = !!state.selectedConversation
    if (!hasChosen) await openNamed(namedInAddress())
    if (isLeft()) return
    if (!hasChosen || call === 'restore') stopCall = answerAddress(call)
    stopPolls = startPolls()
  }

  useWindowEvent('lu:network-online', () => sending.resume())
  useWindowEvent('popstate', followAddress)
  // A file on its way ends with the page, and isn't kept. Whoever has signed out goes without a question.
  useWindowEvent('beforeunload', event => {
    if (uploads.size && isStillHere()) event.preventDefault()
  })
  onScopeDispose(atSessionEnd(sending.clear))
  onMounted(() =>
    start()
      .catch(error => console.error('[messages] mounted() error:', error))
      .finally(() => {
        state.loading = false
      }),
  )
  onBeforeUnmount(() => {
    stopPolls?.()
    stopCall?.()
    leaveMessaging()
    stopCatchingUp()
    forgetTyping()
    // Whatever is still on its way finds no conversation open.
    forgetConversation()
    state.selectedConversation = null
  })
}
