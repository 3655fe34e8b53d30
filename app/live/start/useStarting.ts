import { readonly, ref } from 'vue'
import { useRouter } from 'vue-router'
import { failureText, isUnclear } from '#core/errors/unclear.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { isAnswerTo, isHostingAlready } from '#core/live/wish.ts'
import type { GatedFeature } from '#core/records/gates.ts'
import type { LiveSession } from '#core/records/live.ts'
import { liveKeys } from '#core/storage/live.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../../native/haptics.ts'
import { sameSession } from '../../session/same-session.ts'
import { refusedGate } from '../../trust/useFeatureGates.ts'
import { useLiveSessions } from '../useLiveSessions.ts'
import { useGoLive } from './useGoLive.ts'

/** Milliseconds in which a session has to be there, whatever its request had to wait for. */
const LIMIT = 30_000

/** The latest start. The next one waits until it has ended, and taken back what nobody was waiting for any more. */
let latest: Promise<void> = Promise.resolve()

/** From the last step into the host's room. */
export function useStarting() {
  const router = useRouter()
  const { notification } = useHaptics()
  const { show } = useToast()
  const { buildPayload, createSession, setGoal, resetDraft } = useGoLive()
  const { activeSession, fetchMyActiveSession, emitJoin, endSession } = useLiveSessions()
  const isCreating = ref(false)
  /** What the person has to earn first. */
  const gate = ref<GatedFeature | null>(null)
  const isLeft = useIsLeft()

  function warn(goalError: unknown) {
    if (goalError) show('Session live — but goal could not be set. Tap goal again to retry.', 'warning')
  }
  async function enter(session: LiveSession) {
    activeSession.value = session
    emitJoin(session.live_session_id)
    await router.replace({ name: 'live', query: { hostSession: session.live_session_id } })
    // Until then, the draft is still on the screen.
    resetDraft({ preserveLastCreatedSession: true })
  }

  async function create() {
    const isSame = sameSession()
    try {
      const signal = AbortSignal.timeout(LIMIT)
      const { session, goalError } = await createSession({ timeoutMs: LIMIT, signal })
      if (!isSame()) return
      if (isLeft()) {
        // Unless the live screen has found and opened it, nobody is there for its viewers.
        if (activeSession.value) return
        localStorage.setItem(liveKeys.ending, String(session.live_session_id))
        await endSession(session.live_session_id)
        return
      }
      warn(goalError)
      void notification('success')
      await enter(session)
    } catch (error) {
      if (isSame() && !isLeft()) await recover(error as ApiErrorShape)
    }
  }

  async function recover(error: ApiErrorShape) {
    if (error.status === 429) return show('Too many sessions started. Wait a moment and try again.', 'error')
    gate.value = refusedGate(error, 'go_live')
    if (gate.value) return
    const isHosting = isHostingAlready(error)
    // An answer may get lost though the session is on.
    if (isHosting || isUnclear(error)) {
      const hosted = await fetchMyActiveSession()
      if (isLeft()) return
      if (hosted) return resume(hosted)
    }
    if (isHosting) return show('You already have a live session. Go to Live to manage it.', 'info')
    void notification('error')
    const text = isUnclear(error)
      ? 'Took too long. Check your connection and try again.'
      : failureText(error, 'Could not start session')
    show(text, 'error')
  }

  /** Into a session that is on already: the one that was just wished for, or one of before. */
  async function resume(hosted: LiveSession) {
    if (!isAnswerTo(buildPayload(), hosted)) {
      // It may be open to others than the host has in mind.
      show('You were live already: this is that session.', 'info')
      return enter(hosted)
    }
    const { session, goalError } = hosted.goal_title ? { session: hosted } : await setGoal(hosted)
    if (isLeft()) return
    warn(goalError)
    await enter(session)
  }

  async function start() {
    if (isCreating.value) return
    isCreating.value = true
    latest = latest.then(create)
    await latest
    isCreating.value = false
  }

  return { isCreating: readonly(isCreating), gate, start }
}
