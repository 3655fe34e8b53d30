import { onBeforeUnmount, onMounted, onScopeDispose } from 'vue'
import { atSessionEnd } from '#core/page/session-end.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { answerAddress } from '../calls/start.ts'
import { forgetOutgoing } from '../composer/outgoing.ts'
import { resumeTexts, sendAllTexts } from '../composer/texts.ts'
import { stopCatchingUp } from '../connection/after-connect.ts'
import { initializeMessaging, leaveMessaging } from '../connection/connection.ts'
import { loadConversations, updateUnreadBadge } from '../conversations/list.ts'
import { forgetTyping } from '../conversations/presence.ts'
import { forgetConversation } from '../of-conversation.ts'
import { loadBlockedUsers } from '../safety/blocking.ts'
import { loadModerationSettings } from '../safety/moderation.ts'
import { state } from '../state.ts'
import { currentUser } from './current-user.ts'
import { greetFirstVisit } from './first-visit.ts'
import { followAddress, namedInAddress, openNamed, takeCall } from './open-named.ts'
import { startPolls } from './polls.ts'

/** The life of the page. */
export function useStartUp() {
  const isLeft = useIsLeft()
  let stopPolls: (() => void) | undefined
  let stopCall: (() => void) | undefined

  async function start() {
    const profile = await window.ProfileCache?.ensureAuthenticated()
    // Otherwise the way leads to the sign-in, or there is nobody to show anything to.
    if (!profile || isLeft()) return
    state.currentUser = currentUser(profile)
    // First of all: whatever happens while the first data loads is heard.
    await initializeMessaging()
    if (isLeft()) return leaveMessaging()
    const conversations = loadConversations()
    await Promise.all([window.FeatureGates?.ensureLoaded(), window.HeaderComponent?.ensureLoaded()])
    void window.GateModal?.handleResumeAction()
    greetFirstVisit()
    await conversations
    if (isLeft()) return
    // The header may have come after the list.
    updateUnreadBadge()
    resumeTexts()
    void loadBlockedUsers()
    void loadModerationSettings()
    const call = takeCall()
    await openNamed(namedInAddress())
    if (isLeft()) return
    stopCall = answerAddress(call)
    stopPolls = startPolls()
  }

  useWindowEvent('lu:network-online', sendAllTexts)
  useWindowEvent('popstate', followAddress)
  onScopeDispose(atSessionEnd(forgetOutgoing))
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
