/*
 * Ties the page's data, listeners and view to the life of the component that calls it. The
 * listeners and the first view are set up at once, while `begin` waits for mounting, finds out who
 * is here and then sets `isReady`, the condition under which the data is kept current. `begin` is
 * also returned, so that a failed start can be tried again.
 */
import { computed, onMounted, onScopeDispose, ref } from 'vue'
import { boards, gameEvents, popular } from '#core/games/own-games.ts'
import { expireAll } from '#core/page/reading.ts'
import { useCurrent } from '#ui/useCurrent.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { useReturn } from '#web/frame/useReturn.ts'
import { useReconnect } from '#web/realtime/useReconnect.ts'
import { listenWhenConnected } from '#web/realtime/when-connected.ts'
import { sayNotice } from '#web/toast/left-notice.ts'
import { own } from './challenges/invites.ts'
import { loadCounts, takeCounts } from './search/counts.ts'
import { followOtherTabs, followSearch, onMatchReady, onSearchStopped } from './search/search.ts'
import { state } from './state.ts'
import { followView } from './views.ts'

/** The life of the page. */
export function useStartUp() {
  const isLeft = useIsLeft()

  /** It is known who is here. */
  const isReady = ref(false)
  useCurrent([...own, popular, boards.weekly], isReady)
  // These boards need both conditions: a known person and the leaderboard in view.
  useCurrent(
    [boards.matches, boards['all-time']],
    computed(() => isReady.value && state.view === 'leaderboard'),
  )

  async function begin() {
    state.hasFailed = false
    const cache = window.ProfileCache
    // Without a `ProfileCache` there is nobody to ask, and the page goes on.
    const isKnown = !cache || (await cache.ensureAuthenticated())
    // The page may have been left during the wait, and shared state must not change after that.
    if (isLeft()) return
    if (!isKnown) {
      // Otherwise the sign-in is on its way.
      state.hasFailed = !cache?._redirecting
      return
    }
    await window.HeaderComponent?.ensureLoaded()
    if (isLeft()) return
    isReady.value = true
    void loadCounts()
  }

  // Before anything is asked: what happens meanwhile counts, too.
  useWindowEvent('lu:quick-match-counts', ({ detail }) => takeCounts(detail))
  useWindowEvent('lu:quick-match-stopped', onSearchStopped)
  useWindowEvent('lu:game-match-ready', onMatchReady)
  onScopeDispose(listenWhenConnected(gameEvents))
  useWindowEvent('focus', followOtherTabs)

  useReconnect(loadCounts)
  useReturn(() => {
    followSearch()
    expireAll()
    void loadCounts()
  })

  // Another page's entries are the site's to answer.
  const { pathname } = location
  useWindowEvent('popstate', () => location.pathname === pathname && followView())

  followView()
  followSearch()
  sayNotice()
  onMounted(begin)
  return { begin }
}
