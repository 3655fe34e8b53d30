import { onScopeDispose, ref, watch } from 'vue'
import { useRouter } from 'vue-router'
import type { GameId } from '#core/records/games.ts'
import { useLater } from '#ui/useLater.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../../native/haptics.ts'
import { needCatalog, useGamesCatalog } from '../useGamesCatalog.ts'
import { useQuickMatch } from '../useQuickMatch.ts'
import { useWatchToggle } from '../useWatchToggle.ts'
import type { Scope } from './search-words.ts'

/** Milliseconds in which a found match can be seen as such. */
const READ = 600

/** The app's search for an opponent, as the lobby of one game drives it. */
export function useLobbySearch(gameId: GameId) {
  const router = useRouter()
  const toast = useToast()
  const later = useLater()
  const { impact, notification } = useHaptics()
  const { get, duel } = useGamesCatalog()
  const quickMatch = useQuickMatch()
  const { status, isSearching, gameIds, pendingMatch, autoNavigate } = quickMatch

  const { query } = router.currentRoute.value
  const scope = ref<Scope>(query.any === '1' ? 'any' : 'this')

  async function search() {
    if (!get(gameId)?.duel) return
    void impact('medium')
    autoNavigate.value = true
    const everyGame = duel().map(({ id }) => id)
    const games = scope.value === 'any' ? everyGame : [gameId]
    if ((await quickMatch.startSearch(games, gameId, { widenTo: everyGame })) === 'error')
      void notification('error')
  }
  function cancel() {
    void impact('light')
    // What is found all the same is only offered.
    autoNavigate.value = false
    void quickMatch.cancelSearch()
  }
  async function browse() {
    void impact('medium')
    if ((await quickMatch.keepSearchingInBackground()) === 'error') return notification('error')
    toast.show("Still looking — we'll tell you the moment someone turns up", 'info')
  }

  const { isAsking, toggleWatch } = useWatchToggle(() => (gameIds.value.length ? gameIds.value : gameId))

  // While the lobby searches, nobody has to ask whether a found match is wanted. Who leaves before it opens is asked.
  autoNavigate.value = true
  onScopeDispose(() => {
    autoNavigate.value = false
  })
  watch(
    pendingMatch,
    found => {
      if (!found || !autoNavigate.value) return
      void notification('success')
      later(() => {
        // The other one may have declined meanwhile.
        if (pendingMatch.value !== found) return
        quickMatch.takePendingMatch()
        const params = { gameId: found.game || gameId }
        void router.push({ name: 'game-player', params, query: { match: found.match_id } })
      }, READ)
    },
    { immediate: true },
  )
  watch(status, (now, before) => {
    if (before === 'searching' && now === 'timedout') void notification('warning')
  })

  // A push that tells of a player leads here, maybe from this very lobby.
  watch(
    router.currentRoute,
    async ({ name, params, query }) => {
      if (name !== 'game-lobby' || params.gameId !== gameId || query.autosearch !== '1') return
      await router.replace({ name, params })
      await needCatalog()
      if (!isSearching.value && status.value !== 'matched') void search()
    },
    { immediate: true },
  )

  return { ...quickMatch, scope, isAsking, search, cancel, browse, toggleWatch }
}
export type LobbySearch = ReturnType<typeof useLobbySearch>
