/*
 * Lets a host write to the guests while broadcasts are left. `send` checks text and count, then
 * runs `tell` through `act` under the party's id; the text is cleared only after the request
 * succeeded.
 */
import { computed } from 'vue'
import { announcementFor } from '#core/parties/own-announcements.ts'
import { telling } from '#ui/parties/under-way.ts'
import { useHaptics } from '../../../native/haptics.ts'
import { broadcast } from '../../own-parties.ts'
import { useSay } from '../say.ts'
import type { PartyOnPage } from '../useParty.ts'

export const MOST_BROADCASTS = 3
export const LONGEST_BROADCAST = 500

/** An announcement from the host to all approved guests. */
export function useBroadcast({ id, party }: PartyOnPage) {
  const { tap, notification } = useHaptics()
  const { say, act } = useSay()
  const text = announcementFor(id)
  // One used leaves 2, and four would leave 0, not -1. A party that isn't loaded counts as none
  // used.
  const left = computed(() => Math.max(0, MOST_BROADCASTS - (party.value?.broadcasts_used ?? 0)))

  async function tell() {
    const written = text.value
    void tap()
    // A rejection ends `tell` here, so the text stays for another try.
    const count = await broadcast(id, written.trim())
    // Something else may have been written meanwhile.
    if (text.value === written) text.value = ''
    void notification('success')
    say(count === undefined ? 'Sent to your guests' : `Sent to ${count} guests`, 'success')
  }
  return {
    text,
    left,
    async send() {
      if (text.value.trim() && left.value) await act(telling, id, tell, 'Failed to send broadcast')
    },
  }
}
