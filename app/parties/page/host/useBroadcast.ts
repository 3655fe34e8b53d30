import { computed, ref } from 'vue'
import { useHaptics } from '../../../native/haptics.ts'
import { personal } from '../../../session/personal.ts'
import { broadcast } from '../api.ts'
import { useSay } from '../say.ts'
import type { PartyOnPage } from '../useParty.ts'

export const MOST_BROADCASTS = 3
export const LONGEST_BROADCAST = 500

/** What hosts have written and not sent yet, by party: it is still there when they come back to the page. */
const drafts = personal<Record<number, string>>(() => ({}))

/** An announcement from the host to all approved guests. */
export function useBroadcast({ id, party, change, attempt }: PartyOnPage) {
  const { tap, notification } = useHaptics()
  const { say, sayFailed } = useSay()
  const isSending = ref(false)
  const text = computed({
    get: () => drafts.value[id] ?? '',
    set: written => {
      drafts.value[id] = written
    },
  })
  const used = () => party.value?.broadcasts_used ?? 0
  const left = computed(() => Math.max(0, MOST_BROADCASTS - used()))

  async function send() {
    const message = text.value.trim()
    if (!message || !left.value || isSending.value) return
    isSending.value = true
    void tap()
    const before = used()
    try {
      // A second copy would go to every guest, and cost the host another of the few.
      const reply = await attempt(
        () => broadcast(id, message),
        now => (now.broadcasts_used ?? 0) > before,
      )
      const { broadcasts_used = Math.max(used(), before + 1), recipient_count } = reply?.broadcast ?? {}
      change({ broadcasts_used })
      text.value = ''
      void notification('success')
      say(
        recipient_count === undefined ? 'Sent to your guests' : `Sent to ${recipient_count} guests`,
        'success',
      )
    } catch (error) {
      sayFailed(error, 'Failed to send broadcast')
    }
    isSending.value = false
  }
  return { text, left, isSending, send }
}
