import { onScopeDispose, watch } from 'vue'
import { useRouter } from 'vue-router'
import { isPlaying } from '#core/page/playing.ts'
import { atSessionEnd } from '#core/page/session-end.ts'
import type { MatchReady } from '#core/records/games.ts'
import { useToast } from '#ui/useToast.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { fetchPart } from '../boot/late-part.ts'
import { go } from '../links/go.ts'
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
  /** Its turn comes after the run that is on, and after the result of a match. */
  let next: MatchReady | undefined
  const playedMatch = () => {
    const { name, query } = router.currentRoute.value
    return name === 'game-player' ? query.match : undefined
  }
  watch(router.currentRoute, () => {
    const played = playedMatch()
    if (played) {
      if (played === known) stay()
      known = played
    }
    goOn()
  })
  useWindowEvent('games:playing', goOn)
  function goOn() {
    if (!next || isPlaying() || playedMatch()) return
    void lead(next)
    next = undefined
  }

  useWindowEvent('lu:game-match-ready', async ({ detail: match }) => {
    // The search decides first. It is loaded when somebody wants to play, and hears of the match after this.
    await null
    if (isPlaying()) next = match
    else void lead(match)
  })
  async function lead(match: MatchReady) {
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
      () => void go({ name: 'game-player', params: { gameId: game }, query: { match: match_id } }),
      READ,
    )
  }
  const forget = () => {
    stay()
    next = undefined
  }
  onScopeDispose(atSessionEnd(forget))
  onScopeDispose(forget)
}
