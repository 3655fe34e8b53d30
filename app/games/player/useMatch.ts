import { onScopeDispose, readonly, ref } from 'vue'
import { onBeforeRouteLeave, onBeforeRouteUpdate, type RouteLocationNormalized, useRouter } from 'vue-router'
import { declineMatch, fetchMatchResult } from '#core/games/api.ts'
import { listen } from '#core/realtime/listen.ts'
import type { MatchEvent } from '#core/records/games.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useHaptics } from '../../native/haptics.ts'
import { useSocket } from '../../realtime/useSocket.ts'
import { whoIsHere } from '../../session/who-is-here.ts'
import { isQuickMatchClaimed } from '../quick-match-state.ts'
import { useQuickMatch } from '../useQuickMatch.ts'

/** Milliseconds in which the game shows its own result, or why there is none. */
const READ = 3000
/** Long enough to see that the game has ended while the person was away. */
const GLANCE = 1000
/** A game that was loaded again, or a lost connection, is mostly back before. */
const BRIEF = 4000

/** The match that a game was opened for: whether the other one is there, how one leaves, what comes after it. */
export function useMatch(matchId: string | undefined, back: () => void) {
  const router = useRouter()
  const socket = useSocket()
  const isLeft = useIsLeft()
  const { impact, notification } = useHaptics()
  /** They are away, and not just for a moment. */
  const opponentGone = ref(false)
  const asksToLeave = ref(false)
  let isOver = false
  let hasOpponentFinished = false
  /** The own run counts already: nothing is given up by leaving. */
  let hasFinished = false
  let result: ReturnType<typeof setTimeout> | undefined
  let absence: ReturnType<typeof setTimeout> | undefined
  let mayLeave = false
  let exit: ReturnType<typeof setTimeout> | undefined
  /** Address of another match, or a challenge, in which somebody waits: whoever leaves this one for it gets there. */
  let next: string | undefined

  /** Holds who would lose the match by leaving, and asks. A second step back takes the question away. */
  function holds(to: RouteLocationNormalized): boolean {
    // A session that has ended takes everybody to the sign-in. Who is away for a moment may come back, and would win.
    if (!matchId || isOver || hasFinished || mayLeave || !whoIsHere()) return false
    next = to.name === 'game-player' || to.query.invite ? to.fullPath : undefined
    // The way into another match is tried twice: by whoever accepts a challenge, and by the app.
    if (next && asksToLeave.value) return true
    asksToLeave.value = !asksToLeave.value
    if (asksToLeave.value) void impact('medium')
    return true
  }
  onBeforeRouteLeave(to => !holds(to))
  onBeforeRouteUpdate(to => !holds(to))

  function stay() {
    asksToLeave.value = false
  }
  function keepPlaying() {
    stay()
    const other = next && String(router.resolve(next).query.match)
    next = undefined
    // A challenge can be played later; whom the search found is free to find somebody else.
    if (other && isQuickMatchClaimed(other)) void declineMatch(other).catch(() => {})
  }
  function leave() {
    stay()
    // They know that they have lost. Whether the server's word reaches this screen in time is chance.
    isOver = true
    void impact('heavy')
    if (matchId) socket.emit('match_leave', { match_id: matchId, intentional: true })
    if (next) void router.replace(next)
    else back()
  }

  function meet() {
    clearTimeout(absence)
    opponentGone.value = false
  }
  function end(after: number) {
    if (!matchId || isOver) return
    isOver = true
    stay()
    // The game says who has won, and why.
    meet()
    const asking = whoIsHere()
    const screen = { name: 'game-result', params: { matchId } }
    // Whoever has gone back to the games meanwhile still wants to know. Who writes to somebody, or plays on, isn't
    // called away.
    result = setTimeout(() => {
      if (asking !== whoIsHere()) return
      const { name, query } = router.currentRoute.value
      if (name === 'game-player' && query.match === matchId) void router.replace(screen)
      else if (name === 'games' || name === 'game-lobby') void router.push(screen)
    }, after)
  }

  /** What the game says of the own part in the match. */
  function hearGame(is: 'finished' | 'settled') {
    if (is === 'finished') hasFinished = true
    if (is !== 'settled') return
    // They have read the result in the game, and go on from there.
    isOver = true
    clearTimeout(result)
  }

  if (matchId) {
    // A challenge may have led here. The search would go on, and call the person out of this match.
    const { isSearching, cancelSearch } = useQuickMatch()
    if (isSearching.value) void cancelSearch()

    const isMine = (event?: Partial<MatchEvent>) => !event?.match_id || event.match_id === matchId
    const lose = (event?: MatchEvent, after = BRIEF) => {
      // Who has finished may go: this side can still lose by leaving.
      if (!isMine(event) || isOver || hasOpponentFinished) return
      clearTimeout(absence)
      absence = setTimeout(() => {
        opponentGone.value = true
      }, after)
      void notification('warning')
    }
    /** Nobody hears of the end who has no connection then. On its way back, the game's page is refused. */
    const lookForResult = async () => {
      const result = await fetchMatchResult(matchId).catch(() => null)
      if (result && result.outcome !== 'pending' && !isLeft()) end(GLANCE)
    }
    const stopListening = listen(socket, {
      match_ended: event => event?.match_id === matchId && end(READ),
      match_peer_left: event => lose(event),
      match_peer_disconnected: event => lose(event),
      match_finish(event) {
        if (isMine(event)) hasOpponentFinished = true
      },
      // They were asked whether they want to play, and don't.
      match_declined(event) {
        if (event?.match_id !== matchId) return
        mayLeave = true
        lose(event, 0)
      },
      match_peer_joined(event) {
        if (isMine(event)) meet()
      },
      match_blocked(event) {
        if (!isMine(event) || isOver) return
        mayLeave = true
        stay()
        void notification('error')
        if (event?.reason === 'match_expired') void lookForResult()
        exit ??= setTimeout(() => {
          if (!isOver && router.currentRoute.value.name === 'game-player') back()
        }, READ)
      },
    })
    onScopeDispose(() => {
      stopListening()
      clearTimeout(exit)
      clearTimeout(absence)
      socket.emit('match_leave', { match_id: matchId })
    })
  }

  return {
    opponentGone: readonly(opponentGone),
    asksToLeave: readonly(asksToLeave),
    keepPlaying,
    leave,
    hearGame,
  }
}
