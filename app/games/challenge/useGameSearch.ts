import { onScopeDispose, readonly, ref } from 'vue'
import { isUnclear } from '#core/errors/unclear.ts'
import { declineMatch, enqueue, leaveQueue } from '#core/games/api.ts'
import { keepPlace } from '#core/games/own-place.ts'
import type { GameId } from '#core/records/games.ts'
import { useLater } from '#ui/useLater.ts'
import { useHaptics } from '../../native/haptics.ts'
import { whoIsHere } from '../../session/who-is-here.ts'
import { useQuickMatch } from '../useQuickMatch.ts'

/** Milliseconds in which a found match can be seen as such. */
const READ = 700

/** A search for somebody who wants to play one certain game, beside the app's own search. `play` opens what it finds. */
export function useGameSearch(play: (game: string, matchId: string) => void) {
  const later = useLater()
  const { impact, notification } = useHaptics()
  const { isSearching, gameIds } = useQuickMatch()
  const status = ref<'idle' | 'searching' | 'matched'>('idle')
  /** Why the last search ended without a match. */
  const problem = ref('')
  let game: GameId | undefined
  /** The match that was found last, and whether it is only about to open. */
  let taken: string | undefined
  let isOpening = false
  let place: ReturnType<typeof keepPlace> | undefined
  /** Counts the searches that are over: what is answered to one of them doesn't concern the next. */
  let over = 0
  /** What was asked last. A cancel that overtakes its search would leave the person in the queue. */
  let asked: Promise<unknown> = Promise.resolve()

  function onReady({ detail }: WindowEventMap['lu:game-match-ready']) {
    if (detail?.match_id && detail.game === game) found(detail.game, detail.match_id)
  }
  function end(next: typeof status.value = 'idle') {
    over++
    place?.end()
    window.removeEventListener('lu:game-match-ready', onReady)
    status.value = next
  }
  function found(of: string, matchId: string) {
    end('matched')
    void notification('success')
    taken = matchId
    isOpening = true
    later(() => {
      isOpening = false
      play(of, matchId)
    }, READ)
  }
  function lose(why: string) {
    end()
    problem.value = why
    void notification('error')
  }

  async function search(wanted: GameId) {
    if (status.value !== 'idle') return
    void impact('medium')
    game = wanted
    status.value = 'searching'
    problem.value = ''
    window.addEventListener('lu:game-match-ready', onReady)
    const mine = over
    const asking = asked.catch(() => {}).then(() => (mine === over ? enqueue([wanted]) : null))
    asked = asking
    try {
      const reply = await asking
      if (mine !== over) {
        // Unless its announcement was quicker.
        if (reply?.match_id && reply.match_id !== taken) refuse(reply.match_id)
        return
      }
      if (reply?.status === 'matched' && reply.match_id) return found(reply.game ?? wanted, reply.match_id)
      place = keepPlace({
        lost: () => lose('Lost your place — the connection dropped. Search again to rejoin the queue.'),
      })
    } catch (error) {
      console.warn('[ChallengeFlow] quick match enqueue error:', error)
      if (mine !== over) return
      lose('Could not start matchmaking. Try again.')
      // The person may wait in the queue all the same.
      if (isUnclear(error)) leave(wanted)
    }
  }

  /** Whoever has given the search up keeps nobody waiting. */
  const refuse = (matchId: string) => void declineMatch(matchId).catch(() => {})
  function leave(left: GameId) {
    // The app's own search may wait in the same queue: there is one place for both. A sign-out gives it up anyway.
    if (!whoIsHere() || (isSearching.value && gameIds.value.includes(left))) return
    // Found just before the cancel has arrived.
    const onLate = ({ detail }: WindowEventMap['lu:game-match-ready']) =>
      detail?.game === left && refuse(detail.match_id)
    window.addEventListener('lu:game-match-ready', onLate)
    asked = asked
      .catch(() => {})
      .then(() => leaveQueue([left]).catch(() => {}))
      .finally(() => window.removeEventListener('lu:game-match-ready', onLate))
  }
  function cancel() {
    if (status.value !== 'searching') return
    end()
    leave(game!)
  }
  onScopeDispose(() => {
    cancel()
    if (isOpening) refuse(taken!)
  })

  return {
    status: readonly(status),
    problem: readonly(problem),
    search,
    cancel,
    /** For the next game. */
    reset() {
      cancel()
      end()
      problem.value = ''
    },
  }
}
