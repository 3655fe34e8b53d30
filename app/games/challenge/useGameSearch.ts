import { onScopeDispose, readonly, ref } from 'vue'
import { isUnclear } from '#core/errors/unclear.ts'
import type { GameId } from '#core/records/games.ts'
import { useLater } from '#ui/useLater.ts'
import { useHaptics } from '../../native/haptics.ts'
import { whoIsHere } from '../../session/who-is-here.ts'
import { heartbeat, leaveGame, searchGame } from '../api.ts'
import { useQuickMatch } from '../useQuickMatch.ts'

/** Milliseconds. */
const HEARTBEAT = 10_000
/** In which a found match can be seen as such. */
const READ = 700
/** Failures in a row that end a search. */
const LOST_HEARTBEATS = 3

/** A search for somebody who wants to play one certain game, beside the app's own search. `play` opens what it finds. */
export function useGameSearch(play: (game: string, matchId: string) => void) {
  const later = useLater()
  const { impact, notification } = useHaptics()
  const { isSearching, gameIds } = useQuickMatch()
  const status = ref<'idle' | 'searching' | 'matched'>('idle')
  /** Why the last search ended without a match. */
  const problem = ref('')
  let game: GameId | undefined
  let heart: ReturnType<typeof setInterval> | undefined
  let failures = 0
  /** Counts the searches that are over: what is answered to one of them doesn't concern the next. */
  let over = 0
  /** What was asked last. A cancel that overtakes its search would leave the person in the queue. */
  let asked: Promise<unknown> = Promise.resolve()

  function onReady({ detail }: WindowEventMap['lu:game-match-ready']) {
    if (detail?.match_id && detail.game === game) found(detail.game, detail.match_id)
  }
  function end(next: typeof status.value = 'idle') {
    over++
    clearInterval(heart)
    window.removeEventListener('lu:game-match-ready', onReady)
    status.value = next
  }
  function found(of: string, matchId: string) {
    end('matched')
    void notification('success')
    later(() => play(of, matchId), READ)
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
    const asking = asked.catch(() => {}).then(() => (mine === over ? searchGame(wanted) : null))
    asked = asking
    try {
      const reply = await asking
      if (mine !== over) return
      if (reply?.status === 'matched' && reply.match_id) return found(reply.game ?? wanted, reply.match_id)
      failures = 0
      heart = setInterval(beat, HEARTBEAT)
    } catch (error) {
      console.warn('[ChallengeFlow] quick match enqueue error:', error)
      if (mine !== over) return
      lose('Could not start matchmaking. Try again.')
      // The person may wait in the queue all the same.
      if (isUnclear(error)) leave(wanted)
    }
  }

  /** Keeps the place in the queue. */
  async function beat() {
    const mine = over
    const reply = await heartbeat().catch(() => null)
    if (mine !== over) return
    failures = reply ? 0 : failures + 1
    if (reply?.status === 'expired' || failures >= LOST_HEARTBEATS)
      lose('Lost your place — the connection dropped. Search again to rejoin the queue.')
  }

  function leave(left: GameId) {
    // The app's own search may wait in the same queue: there is one place for both. A sign-out gives it up anyway.
    if (!whoIsHere() || (isSearching.value && gameIds.value.includes(left))) return
    asked = asked.catch(() => {}).then(() => leaveGame(left).catch(() => {}))
  }
  function cancel() {
    if (status.value !== 'searching') return
    end()
    leave(game!)
  }
  onScopeDispose(cancel)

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
