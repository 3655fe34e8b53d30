import { onScopeDispose, watch } from 'vue'
import { useRouter } from 'vue-router'
import { atSessionEnd } from '#core/page/session-end.ts'
import { useToast } from '#ui/useToast.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { fetchReceivedInvites } from './api.ts'
import { isQuickMatchClaimed } from './quick-match-state.ts'
import { tellAnswered } from './tell-answered.ts'
import { useGamesCatalog } from './useGamesCatalog.ts'

/** Milliseconds in which the notice can be read. */
const READ = 800

/** Leads into a game as soon as somebody to play with is there. */
export function useMatchFound() {
  const router = useRouter()
  let leaving: ReturnType<typeof setTimeout> | undefined
  const stay = () => clearTimeout(leaving)
  let found = ''
  // Whoever accepted a challenge is in its game before the notice has been read, and may have left it again.
  watch(router.currentRoute, ({ name, query }) => {
    if (name === 'game-player' && query.match === found) stay()
  })

  // Each match is announced twice: by the shared module and by the app's own bridge.
  useWindowEvent('lu:game-match-ready', async ({ detail }) => {
    // The search decides first. It is loaded when somebody wants to play, and hears of the match after this.
    await null
    const { match_id, game } = detail ?? {}
    const { name, query } = router.currentRoute.value
    if (!match_id || !game || (name === 'game-player' && query.match === match_id)) return
    if (isQuickMatchClaimed(match_id)) return
    useToast().showOnce(`Match found! Playing ${useGamesCatalog().label(game)}`, 'success')
    stay()
    found = match_id
    // Whoever takes up a challenge enters by themselves. If that was on another device, nobody is led away here.
    let isTakenUp = false
    fetchReceivedInvites().then(
      invites => {
        const challenge = invites.find(invite => String(invite.match_id) === match_id)
        isTakenUp = !!challenge
        if (challenge) tellAnswered(challenge.id)
      },
      () => {},
    )
    leaving = setTimeout(() => {
      // The reply to a search that was given up may have brought it meanwhile: then it is offered.
      if (isTakenUp || isQuickMatchClaimed(match_id)) return
      void router.push({ name: 'game-player', params: { gameId: game }, query: { match: match_id } })
    }, READ)
  })
  onScopeDispose(atSessionEnd(stay))
  onScopeDispose(stay)
}
