import { computed, onScopeDispose, reactive, ref } from 'vue'
import { useRouter } from 'vue-router'
import { failureText } from '#core/errors/unclear.ts'
import { type ReceivedRow, receivedRow } from '#core/games/challenge-rows.ts'
import { underWay } from '#ui/under-way.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../../native/haptics.ts'
import { sameSession } from '../../session/same-session.ts'
import { useGames } from '../useGames.ts'

/** Milliseconds in which a no can be taken back. */
const UNDO = 5000

/** The challenges that wait for the person's answer. */
export function useReceived() {
  const { received, acceptInvite, declineInvite } = useGames()
  const router = useRouter()
  const { impact, notification } = useHaptics()

  /** Declined, but not yet sent: in the order in which that was done. */
  const pendingDeclines = reactive(new Map<number, { name: string; timer: ReturnType<typeof setTimeout> }>())
  const declining = underWay<number>()
  onScopeDispose(() => {
    for (const { timer } of pendingDeclines.values()) clearTimeout(timer)
  })

  const inboxInvites = computed(() =>
    (received.value.value ?? [])
      // Accepted ones are there, too, until they are played.
      .filter(({ id, status }) => status === 'pending' && !pendingDeclines.has(id) && !declining.has(id))
      .map(receivedRow),
  )

  /** The one that is being accepted. */
  const accepting = ref<number>()
  async function accept({ id, gameId }: ReceivedRow) {
    if (accepting.value !== undefined) return
    void impact('medium')
    accepting.value = id
    const isSame = sameSession()
    try {
      const { match_id: match, game } = await acceptInvite(id)
      if (!isSame()) return
      void notification('success')
      if (match)
        void router.push({ name: 'game-player', params: { gameId: game || gameId }, query: { match } })
    } catch (error) {
      if (!isSame()) return
      void notification('error')
      useToast().show(failureText(error, 'Could not accept the challenge'), 'error')
    } finally {
      accepting.value = undefined
    }
  }

  function decline({ id, name }: ReceivedRow) {
    void impact('light')
    pendingDeclines.set(id, { name, timer: setTimeout(() => sendDecline(id), UNDO) })
  }
  function undo(id: number) {
    clearTimeout(pendingDeclines.get(id)?.timer)
    pendingDeclines.delete(id)
  }
  function sendDecline(id: number) {
    pendingDeclines.delete(id)
    // One that still stands comes back.
    void declining
      .run(id, () => declineInvite(id))
      .catch(error => console.warn('[GamesView] declineInvite failed:', error))
  }

  return { inboxInvites, pendingDeclines, accepting, accept, decline, undo }
}
export type Received = ReturnType<typeof useReceived>
