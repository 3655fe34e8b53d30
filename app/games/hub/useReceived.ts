import { computed, onScopeDispose, reactive, ref } from 'vue'
import { useRouter } from 'vue-router'
import { failureText } from '#core/errors/unclear.ts'
import { type ReceivedRow, receivedRow } from '#core/games/challenge-rows.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../../native/haptics.ts'
import { sameSession } from '../../session/same-session.ts'
import { tellAnswered } from '../tell-answered.ts'
import type { Hub } from './useHub.ts'

/** Milliseconds in which a no can be taken back. */
const UNDO = 5000

/** The challenges that wait for the person's answer. */
export function useReceived({ pendingInvites, fetchInvites, acceptInvite, declineInvite, catchUp }: Hub) {
  const router = useRouter()
  const { impact, notification } = useHaptics()

  /** Declined, but not yet sent: in the order in which that was done. */
  const pendingDeclines = reactive(new Map<number, { name: string; timer: ReturnType<typeof setTimeout> }>())
  /** Their no is on its way. */
  const declining = reactive(new Set<number>())
  onScopeDispose(() => {
    for (const { timer } of pendingDeclines.values()) clearTimeout(timer)
  })

  const inboxInvites = computed(() =>
    pendingInvites.value
      // The list holds accepted ones, too. Events don't say how one stands.
      .filter(
        ({ id, status }) =>
          (status ?? 'pending') === 'pending' && !pendingDeclines.has(id) && !declining.has(id),
      )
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
      tellAnswered(id)
      if (!match) return
      await router.push({ name: 'game-player', params: { gameId: game || gameId }, query: { match } })
      catchUp()
    } catch (error) {
      if (!isSame()) return
      void notification('error')
      useToast().show(failureText(error, 'Could not accept the challenge'), 'error')
      // It may be gone.
      void fetchInvites()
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
  async function sendDecline(id: number) {
    pendingDeclines.delete(id)
    declining.add(id)
    try {
      await declineInvite(id)
      tellAnswered(id)
    } catch (error) {
      console.warn('[GamesView] declineInvite failed:', error)
    }
    // One that still stands comes back.
    await fetchInvites()
    declining.delete(id)
  }

  return { inboxInvites, pendingDeclines, accepting, accept, decline, undo }
}
export type Received = ReturnType<typeof useReceived>
