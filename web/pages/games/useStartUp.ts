import { onMounted } from 'vue'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { useReturn } from '#web/frame/useReturn.ts'
import { useReconnect } from '#web/realtime/useReconnect.ts'
import { useSocketEvent } from '#web/realtime/useSocketEvent.ts'
import { fetchPopular } from './api.ts'
import { dropReceived, dropSent, loadOwn, loadSent, onInvite } from './challenges/invites.ts'
import { leaderboard, loadLeaderboard } from './leaderboard/board.ts'
import { loadCounts, takeCounts } from './search/counts.ts'
import { followOtherTabs, followSearch, onMatchReady, onSearchStopped } from './search/search.ts'
import { state } from './state.ts'
import { followView } from './views.ts'

async function loadPopular() {
  const reply = await fetchPopular().catch(() => null)
  if (reply?.games) state.popularPlays = reply.games
}

/** The life of the page. */
export function useStartUp() {
  const isLeft = useIsLeft()

  /** The week's board stands beside the games, another one may be chosen. */
  const loadBoards = () =>
    [...new Set(['weekly', leaderboard.lbScope] as const)].map(scope => loadLeaderboard(scope))
  const load = () => Promise.all([loadOwn(), ...loadBoards(), loadCounts(), loadPopular()])

  async function begin() {
    state.hasFailed = false
    const cache = window.ProfileCache
    const isKnown = !cache || (await cache.ensureAuthenticated())
    if (isLeft()) return
    if (!isKnown) {
      // Otherwise the sign-in is on its way.
      state.hasFailed = !cache?._redirecting
      return
    }
    await window.HeaderComponent?.ensureLoaded()
    if (!isLeft()) await load()
  }

  // Before anything is asked: what happens meanwhile counts, too.
  useWindowEvent('lu:quick-match-counts', ({ detail }) => takeCounts(detail))
  useWindowEvent('lu:quick-match-stopped', onSearchStopped)
  useWindowEvent('lu:game-match-ready', onMatchReady)
  useWindowEvent('games:invite', ({ detail }) => onInvite(detail))
  useWindowEvent('games:invite-cancelled', ({ detail }) => dropReceived(detail))
  useWindowEvent('games:invite-declined', ({ detail }) => dropSent(detail))
  useSocketEvent('game_invite_accepted', loadSent)
  useWindowEvent('focus', followOtherTabs)

  useReconnect(load)
  useReturn(() => {
    followSearch()
    void load()
  })

  // Another page's entries are the site's to answer.
  const { pathname } = location
  useWindowEvent('popstate', () => location.pathname === pathname && followView())

  followView()
  followSearch()
  onMounted(begin)
  return { begin }
}
