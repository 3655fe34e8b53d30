import { computed, reactive } from 'vue'
import { useRouter } from 'vue-router'
import { failureText } from '#core/errors/unclear.ts'
import { type SentRow, sentRow } from '#core/games/challenge-rows.ts'
import { isTooSoon } from '#core/games/nudge.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../../native/haptics.ts'
import type { Hub } from './useHub.ts'

/** The challenges that the person sent: accepted ones can be played, the others wait. */
export function useSent({ sentInvites, fetchInvites, nudgeInvite }: Hub) {
  const router = useRouter()
  const toast = useToast()
  const { impact, notification } = useHaptics()

  const rows = computed(() => sentInvites.value.map(sentRow))
  const accepted = computed(() => rows.value.filter(({ status }) => status === 'accepted'))
  const waiting = computed(() => rows.value.filter(({ status }) => status === 'pending'))

  function play({ gameId, matchId: match }: SentRow) {
    void impact('medium')
    void router.push({ name: 'game-player', params: { gameId }, query: match ? { match } : {} })
  }

  const nudging = reactive(new Set<number>())
  async function nudge({ id }: SentRow) {
    void impact('medium')
    nudging.add(id)
    try {
      await nudgeInvite(id)
      void notification('success')
      toast.show('Nudge sent!', 'success')
    } catch (error) {
      const isEarly = isTooSoon(error)
      void notification(isEarly ? 'warning' : 'error')
      if (isEarly) toast.show('Already nudged — try again later', 'warning')
      else {
        toast.show(failureText(error, 'Could not send nudge'), 'error')
        // It may have been answered meanwhile.
        void fetchInvites()
      }
    }
    nudging.delete(id)
  }

  return { accepted, waiting, play, nudging, nudge }
}
export type Sent = ReturnType<typeof useSent>
