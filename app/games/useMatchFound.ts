import { onScopeDispose, watch } from 'vue'
import { useRouter } from 'vue-router'
import { atSessionEnd } from '#core/page/session-end.ts'
import { useToast } from '#ui/useToast.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { fetchPart } from '../boot/late-part.ts'
import { whoIsHere } from '../session/who-is-here.ts'
import { isQuickMatchClaimed } from './quick-match-state.ts'
import { useGamesCatalog } from './useGamesCatalog.ts'

/** Milliseconds in which the notice can be read. */
const READ = 800

/** Leads into the game of a challenge as soon as somebody to play with is there. */
export function useMatchFound() {
  const router = useRouter()
  let leaving: ReturnType<typeof setTimeout> | undefined
  const stay = () => clearTimeout(leaving)
  /** The match that was led to, or entered, last: each is announced twice, and may have been left again. */
  let known: unknown
  watch(router.currentRoute, ({ name, query }) => {
    if (name !== 'game-player' || !query.match) return
    if (query.match === known) stay()
    known = query.match
  })

  useWindowEvent('lu:game-match-ready', async ({ detail: match }) => {
    // The search decides first. It is loaded when somebody wants to play, and hears of the match after this.
    await null
    const { match_id, game } = match ?? {}
    if (!match_id || !game || match_id === known || isQuickMatchClaimed(match_id)) return
    const asking = whoIsHere()
    const { opensHere } = await fetchPart(() => import('#core/games/own-challenges.ts'))
    const opens = await opensHere(match)
    if (!opens || asking !== whoIsHere() || match_id === known || isQuickMatchClaimed(match_id)) return
    known = match_id
    useToast().showOnce(`Match found! Playing ${useGamesCatalog().label(game)}`, 'success')
    stay()
    leaving = setTimeout(
      () => void router.push({ name: 'game-player', params: { gameId: game }, query: { match: match_id } }),
      READ,
    )
  })
  onScopeDispose(atSessionEnd(stay))
  onScopeDispose(stay)
}
