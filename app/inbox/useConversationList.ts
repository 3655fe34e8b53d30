import { ref, watch } from 'vue'
import { useScreenInFront, useScreenInUse } from '#ui/screen.ts'
import { useCurrent } from '#ui/useCurrent.ts'
import { useProfile } from '../session/useProfile.ts'
import { whoIsHere } from '../session/who-is-here.ts'
import { useFeatureGates } from '../trust/useFeatureGates.ts'
import { conversations } from './own-conversations.ts'
import { useArrival } from './useArrival.ts'

/** Keeps the list current for a screen, and does what the address asks for whenever somebody comes there. */
export function useConversationList(isStandalone: boolean) {
  const gates = useFeatureGates()
  const { arrive, openStart, start } = useArrival()
  const isInFront = useScreenInFront()
  const isInUse = useScreenInUse()
  const isReady = ref(false)
  useCurrent([conversations], isReady)

  async function begin() {
    // Leads to the sign-in when nobody is signed in.
    if (whoIsHere() === null && !(await useProfile().ensureAuth())) return
    isReady.value = true
    void gates.refresh()
    await arrive()
  }
  /** The tab was opened again, or what lay over it is gone. */
  function comeBack() {
    void gates.refresh(true)
    void arrive()
  }
  watch(
    () => isInUse.value && isInFront.value,
    isShown => isShown && isReady.value && comeBack(),
  )
  if (isStandalone) watch(start, id => id && isReady.value && openStart())
  void begin()
  /** Whose chat the address names: somebody who comes for it only passes the list. */
  return { start }
}
