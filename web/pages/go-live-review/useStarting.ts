import { readonly, ref } from 'vue'
import { shortText } from '#core/errors/short-text.ts'
import { isUnclear } from '#core/errors/unclear.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { createSession, fetchHosted, setGoal } from '#core/live/api.ts'
import { goalOf, isAnswerTo, isHostingAlready, requestOf } from '#core/live/wish.ts'
import type { GatedFeature } from '#core/records/gates.ts'
import type { LiveSession, LiveSessionCreateRequest } from '#core/records/live.ts'
import { liveTabKeys } from '#core/storage/live.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useToast } from '#ui/useToast.ts'
import { endLeftStart, forgetStart, keepStart } from '#web/live/left-start.ts'
import type { GoLiveDraft } from '#web/live/start/draft.ts'
import { goTo } from '#web/navigation/go-to.ts'
import { leaveNotice } from '#web/toast/left-notice.ts'

/** Milliseconds in which a session has to be there, whatever its request had to wait for. */
const LIMIT = 15_000
/** The same for its goal, which nobody has to wait for. */
const GOAL_LIMIT = 5000

/** What the backend is asked for. A title of blanks is an empty one, no title is none. */
export const buildPayload = (draft: GoLiveDraft): LiveSessionCreateRequest => ({
  ...requestOf({ ...draft, mood: draft.mood || 'cozy', maxGuests: draft.maxGuests || 3 }),
  title: draft.title ? draft.title.trim() : null,
})

/** From the last step to the page of the new session. */
export function useStarting(draft: GoLiveDraft) {
  const { show } = useToast()
  const isLeft = useIsLeft()
  const isStarting = ref(false)

  async function create(): Promise<LiveSession> {
    const wish = buildPayload(draft)
    keepStart(wish)
    try {
      const session = await createSession(wish, { timeoutMs: LIMIT, signal: AbortSignal.timeout(LIMIT) })
      if (session?.live_session_id) return session
      throw new SyntaxError('The answer names no session')
    } catch (error) {
      // Its answer got lost, or whoever had turned back before it came is here again.
      const mayBeOn = isUnclear(error) || isHostingAlready(error as ApiErrorShape)
      const hosted = mayBeOn && (await fetchHosted().catch(() => null))
      if (hosted && isAnswerTo(wish, hosted)) return hosted
      throw error
    }
  }

  async function enter(session: LiveSession) {
    const goal = goalOf(draft)
    // It is live without its goal, too.
    if (goal && !session.goal_title)
      await setGoal(session.live_session_id, goal, { timeoutMs: GOAL_LIMIT }).catch(() =>
        leaveNotice('You are live. Your goal may be missing: set it again in the app.'),
      )
    if (isLeft()) return endLeftStart()
    forgetStart()
    sessionStorage.removeItem(liveTabKeys.draft)
    sessionStorage.setItem(liveTabKeys.lastSession, JSON.stringify(session))
    goTo('live/session', { id: session.live_session_id })
  }

  async function tell(error: ApiErrorShape) {
    const { status, rawDetail, isOffline, message } = error
    if (status === 429) return show('Too many sessions started. Wait a moment and try again.', 'error')
    const refusal = Object(rawDetail) as { error?: unknown; gate?: GatedFeature }
    if (status === 403 && refusal.error === 'feature_gate_blocked') return showGate(refusal.gate || 'go_live')
    if (isHostingAlready(error))
      return show('You already have a live session. Go to Live to manage it.', 'info')
    if (isUnclear(error)) return show('Took too long. Check your connection and try again.', 'error')
    show(shortText(isOffline ? message : rawDetail, 'Could not start session'), 'error')
  }

  async function showGate(feature: GatedFeature) {
    // The steps to it are drawn from what is known of the gates.
    await window.FeatureGates?.refresh()
    if (isLeft()) return
    if (window.GateModal) window.GateModal.open({ feature })
    else show('Complete verification and build your trust score to go live.', 'info')
  }

  async function start() {
    if (isStarting.value) return
    isStarting.value = true
    try {
      // The button keeps its words until the next page is there.
      return await enter(await create())
    } catch (error) {
      if (!isLeft()) await tell(error as ApiErrorShape)
    }
    isStarting.value = false
  }

  return { isStarting: readonly(isStarting), start }
}
