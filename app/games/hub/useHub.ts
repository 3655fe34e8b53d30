import { onScopeDispose, ref, watch } from 'vue'
import { listen } from '#core/realtime/listen.ts'
import type { GameInviteNotice, GameInviteRow } from '#core/records/games.ts'
import { useScreenInFront } from '#ui/screen.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { useReconnect } from '../../realtime/on-reconnect.ts'
import { useSocket } from '../../realtime/useSocket.ts'
import { useGames } from '../useGames.ts'
import { needCatalog } from '../useGamesCatalog.ts'

/** Milliseconds after which the lists are read anew when the tab is opened again. */
const FRESH = 30_000

const isSame = (a: GameInviteNotice, b?: GameInviteNotice) => String(a.id) === String(b?.id)

/** What the games tab knows, kept as things happen. */
export function useHub() {
  const games = useGames()
  const { pendingInvites, sentInvites, loadingInvites, fetchInvites, invitesFailed, statsFailed } = games
  const isInFront = useScreenInFront()

  /** Nothing can be said yet: at first, and when somebody tries again after a failure. */
  const isWaiting = ref(true)
  const hasFailed = ref(false)
  /** As far as known: the board asks for the record, too, and a failure there says nothing. */
  const hasPlayed = ref(false)
  watch(games.myStats, stats => {
    if (stats) hasPlayed.value = stats.games_played > 0
  })
  let loadedAt = 0
  /** Something has changed since. */
  let isOld = false
  let refreshing = 0

  async function refresh() {
    isOld = false
    refreshing++
    void needCatalog()
    await Promise.all([games.loadPlayTab(), games.fetchPopular()])
    refreshing--
    isWaiting.value = false
    hasFailed.value = invitesFailed.value || statsFailed.value
    loadedAt = hasFailed.value ? 0 : Date.now()
  }
  function retry() {
    isWaiting.value = true
    return refresh()
  }
  /** Reads everything anew as soon as somebody looks. */
  function catchUp() {
    if (isInFront.value) void refresh()
    else isOld = true
  }
  watch(isInFront, isShown => {
    if (isShown && (isOld || (!refreshing && Date.now() - loadedAt > FRESH))) void refresh()
  })
  void refresh()

  /** The answer that is on its way may not know what has just happened. */
  const askAgain = () => loadingInvites.value && void fetchInvites()
  // Each of them is told twice: by the shared module and by the app's own bridge.
  useWindowEvent('games:invite', ({ detail }) => {
    if (!detail?.id || pendingInvites.value.some(invite => isSame(invite, detail))) return
    pendingInvites.value = [{ status: 'pending', ...detail } as GameInviteRow, ...pendingInvites.value]
    askAgain()
  })
  useWindowEvent('games:invite-cancelled', ({ detail }) => {
    pendingInvites.value = pendingInvites.value.filter(invite => !isSame(invite, detail))
    askAgain()
  })
  useWindowEvent('games:invite-declined', ({ detail }) => {
    sentInvites.value = sentInvites.value.filter(invite => !isSame(invite, detail))
    askAgain()
  })
  onScopeDispose(
    listen(useSocket(), {
      game_invite_accepted: catchUp,
      game_invite_withdrawn: catchUp,
      match_ended: catchUp,
    }),
  )
  useReconnect(catchUp)

  return { ...games, isWaiting, hasFailed, hasPlayed, retry, catchUp }
}
export type Hub = ReturnType<typeof useHub>
