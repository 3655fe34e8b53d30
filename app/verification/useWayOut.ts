import { useRoute, useRouter } from 'vue-router'
import { useLater } from '#ui/useLater.ts'
import { previousRoute } from '../shell/previous-route.ts'
import { wayBack } from '../trust/way-back.ts'

/** Leads on to the next screen. A button and a timer may both want to: only the first of them does. */
export function useLeaving() {
  const router = useRouter()
  const later = useLater()
  let isLeaving = false
  /** Counts the changes of mind. */
  let stays = 0

  async function leaveFor(path: string) {
    if (isLeaving) return
    isLeaving = true
    try {
      await router.push(path)
    } finally {
      isLeaving = false
    }
  }
  /** Not at all when the person goes elsewhere before. */
  function leaveLater(path: string, ms: number) {
    const before = stays
    later(() => before === stays && leaveFor(path), ms)
  }
  /** Somebody found something to do here after all. */
  const stay = () => {
    stays++
  }
  return { leaveFor, leaveLater, stay }
}

const TRUST_CENTER = '/trust-center'

/** The way out of a check that another screen may have asked for. */
export function useWayOut() {
  const router = useRouter()
  const { leaveFor, leaveLater } = useLeaving()
  const { query } = useRoute()
  const asker = wayBack(query)
  const next = asker ?? TRUST_CENTER

  return {
    hasAsker: !!asker,
    resumes: !!query.resumeAction,
    goOn: () => leaveFor(next),
    goOnLater: (ms: number) => leaveLater(next, ms),
    /** Whoever came here by themselves goes where they were before. */
    goBack: () => (!asker && previousRoute(router) ? router.back() : void leaveFor(next)),
  }
}
