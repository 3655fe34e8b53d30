/*
 * Splits the sent challenges by status and offers one action for each kind: opening the match of
 * an accepted one, or nudging the receiver of a waiting one. Both lists derive from the shared
 * `sent` list, so they follow whatever changes it.
 */
import { computed } from 'vue'
import { useRouter } from 'vue-router'
import { failureText } from '#core/errors/unclear.ts'
import { type SentRow, sentRow } from '#core/games/challenge-rows.ts'
import { isTooSoon } from '#core/games/nudge.ts'
import { underWay } from '#ui/under-way.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../../native/haptics.ts'
import { useGames } from '../useGames.ts'

/** The challenges that the person sent: accepted ones can be played, the others wait. */
export function useSent() {
  const { sent, nudgeInvite } = useGames()
  const router = useRouter()
  const toast = useToast()
  const { impact, notification } = useHaptics()

  // Before the first answer there is no list, and both groups are simply empty.
  const rows = computed(() => (sent.value.value ?? []).map(sentRow))
  const accepted = computed(() => rows.value.filter(({ status }) => status === 'accepted'))
  const waiting = computed(() => rows.value.filter(({ status }) => status === 'pending'))

  function play({ gameId, matchId: match }: SentRow) {
    void impact('medium')
    // Without a match id the game opens with no `match` in its address.
    void router.push({ name: 'game-player', params: { gameId }, query: match ? { match } : {} })
  }

  const nudging = underWay<number>()
  // Catches its own failures and turns them into a toast, so `nudge` can be called without
  // handling a rejection.
  async function remind(id: number) {
    try {
      await nudgeInvite(id)
      void notification('success')
      toast.show('Nudge sent!', 'success')
    } catch (error) {
      const isEarly = isTooSoon(error)
      void notification(isEarly ? 'warning' : 'error')
      if (isEarly) toast.show('Already nudged — try again later', 'warning')
      else toast.show(failureText(error, 'Could not send nudge'), 'error')
    }
  }
  function nudge({ id }: SentRow) {
    void impact('medium')
    return nudging.run(id, () => remind(id))
  }

  return { accepted, waiting, play, nudging, nudge }
}
export type Sent = ReturnType<typeof useSent>
