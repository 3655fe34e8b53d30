import { readonly, ref } from 'vue'
import { useRouter } from 'vue-router'
import { failureText, isUnclear } from '#core/errors/unclear.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { isAnswerTo, isHostingAlready } from '#core/live/wish.ts'
import type { GatedFeature } from '#core/records/gates.ts'
import type { LiveSession, LiveSessionCreateRequest } from '#core/records/live.ts'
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

/**
 * The latest start. Until it has ended, and taken back what nobody was waiting for any more, the next one waits, and so
 * does whoever looks for a stream to go on with.
 */
let latest: Promise<void> = Promise.resolve()
export const startEnded = () => latest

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

  /** Whoever has turned back isn't filmed, and nobody is there for the viewers. */
  async function takeBack({ live_session_id: id }: LiveSession) {
    localStorage.setItem(liveKeys.ending, String(id))
    await endSession(id)
  }

  async function create() {
    const isSame = sameSession()
    const wish = buildPayload()
    try {
      const signal = AbortSignal.timeout(LIMIT)
      const { session, goalError } = await createSession({ timeoutMs: LIMIT, signal })
      if (!isSame()) return
      if (isLeft()) return await takeBack(session)
      warn(goalError)
      void notification('success')
      await enter(session)
    } catch (error) {
      if (isSame()) await recover(error as ApiErrorShape, wish)
    }
  }

  async function recover(error: ApiErrorShape, wish: LiveSessionCreateRequest) {
    const isHosting = isHostingAlready(error)
    // An answer may get lost though the session is on.
    const hosted = isHosting || isUnclear(error) ? await fetchMyActiveSession() : null
    const isWished = !!hosted && isAnswerTo(wish, hosted)
    // One of before may go on with another device.
    if (isLeft()) return isWished && !isHosting ? takeBack(hosted) : undefined
    if (hosted) return resume(hosted, isWished)
    if (error.status === 429) return show('Too many sessions started. Wait a moment and try again.', 'error')
    gate.value = refusedGate(error, 'go_live')
    if (gate.value) return
    if (isHosting) return show('You already have a live session. Go to Live to manage it.', 'info')
    void notification('error')
    const text = isUnclear(error)
      ? 'Took too long. Check your connection and try again.'
      : failureText(error, 'Could not start session')
    show(text, 'error')
  }

  /** Into a session that is on already: the one that was just wished for, or one of before. */
  async function resume(hosted: LiveSession, isWished: boolean) {
    if (!isWished) {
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
