import { onScopeDispose, shallowReactive, watch } from 'vue'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { fetchActive } from '#core/live/api.ts'
import type { LiveSession } from '#core/records/live.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useToast } from '#ui/useToast.ts'
import { useSeen } from '#web/frame/useSeen.ts'
import { enter } from '#web/live/enter.ts'

const REFRESH_INTERVAL_MS = 30_000

/** What the page shows: one of these regions. */
type StateId = 'loading-state' | 'empty-state' | 'error-state' | 'sessions-grid'

/** Who is live now. */
export function useSessions() {
  const isLeft = useIsLeft()
  const isSeen = useSeen()
  const list = shallowReactive({ shown: 'loading-state' as StateId, sessions: [] as LiveSession[] })

  /** Count the readings: one that was overtaken changes nothing. */
  let asked = 0
  let answered = 0
  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(timer)
  onScopeDispose(stop)

  async function refresh() {
    const mine = ++asked
    try {
      const reply = await fetchActive(0, 20)
      if (isLeft() || mine < answered) return
      answered = mine
      // An empty answer says nothing: what is shown stays.
      if (!reply && list.shown !== 'loading-state') return
      if (!reply) throw new Error('The list came without content')
      list.sessions = Array.isArray(reply.sessions) ? reply.sessions : []
      list.shown = list.sessions.length ? 'sessions-grid' : 'empty-state'
    } catch (error) {
      if (isLeft()) return
      // Until somebody asks for it, or looks at the page again.
      if ((error as ApiErrorShape).status === 429) stop()
      sayFailed(mine)
    }
  }
  function sayFailed(reading = asked) {
    if (list.shown === 'loading-state' && reading === asked) list.shown = 'error-state'
    useToast().show('Could not load live sessions', 'error')
  }

  /** Set once the first reading has ended. */
  let hasBegun = false
  function keepFresh() {
    stop()
    if (hasBegun && isSeen.value && !isLeft()) timer = setInterval(refresh, REFRESH_INTERVAL_MS)
  }
  watch(isSeen, () => {
    if (hasBegun && isSeen.value) void refresh()
    keepFresh()
  })

  async function load() {
    list.shown = 'loading-state'
    try {
      if (!(await enter()) || isLeft()) return
    } catch {
      if (!isLeft()) sayFailed()
      return
    }
    await refresh()
    hasBegun = true
    keepFresh()
  }
  void load()

  return { list, load }
}
