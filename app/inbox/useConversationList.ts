import { computed, ref, watch } from 'vue'
import { useScreenInFront, useScreenInUse } from '#ui/screen.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { isBlocked } from '../person/blocks.ts'
import { useProfile } from '../session/useProfile.ts'
import { whoIsHere } from '../session/who-is-here.ts'
import { useFeatureGates } from '../trust/useFeatureGates.ts'
import { loadConversations, sharedConversations, sharedConversationsLoadedAt } from './conversations.ts'
import { useArrival } from './useArrival.ts'
import { useLiveConversations } from './useLiveConversations.ts'

/** The list of conversations as one screen shows it, from its first moment to its last. */
export function useConversationList(isStandalone: boolean) {
  const gates = useFeatureGates()
  const isFirstLoad = ref(!sharedConversationsLoadedAt.value)
  const hasFailed = ref(false)

  let asked = 0
  async function load() {
    const question = ++asked
    // After a failure nobody knows yet whether there are any.
    isFirstLoad.value ||= hasFailed.value && !sharedConversations.value.length
    const isRead = await loadConversations()
    if (question === asked) hasFailed.value = !isRead
    isFirstLoad.value = false
  }

  const { arrive, openStart, start } = useArrival()
  const typing = useLiveConversations(load)

  const isInFront = useScreenInFront()
  const isInUse = useScreenInUse()

  let isReady = false
  async function begin() {
    // Leads to the sign-in when nobody is signed in.
    if (whoIsHere() === null && !(await useProfile().ensureAuth())) return
    void gates.refresh()
    await load()
    await arrive()
    isReady = true
  }
  /** The tab was opened again, or what lay over it is gone. */
  async function comeBack() {
    void gates.refresh(true)
    const needsAnswer = hasFailed.value || !sharedConversationsLoadedAt.value || !!start()
    const loading = load()
    if (needsAnswer) await loading
    await arrive()
  }
  watch(
    () => isInUse.value && isInFront.value,
    isShown => isShown && isReady && comeBack(),
  )
  if (isStandalone) watch(start, id => id && isReady && openStart())
  useWindowEvent('lu:app-state-change', ({ detail }) => detail.isActive && isInUse.value && load())
  void begin()

  return {
    conversations: computed(() =>
      sharedConversations.value.filter(({ other_profile_secure_id: id }) => !isBlocked(id)),
    ),
    typing,
    isFirstLoad,
    hasFailed,
    load,
  }
}
