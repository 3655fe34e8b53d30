/*
 * Shows rose events to the person: a bouquet opens the overlay, a single rose or a bloom becomes a
 * toast passed through `afterPlay`.
 */
import type { Listeners } from '#core/globals/realtime.ts'
import { afterPlay } from '#core/page/playing.ts'
import { useToast } from '#ui/useToast.ts'
import { useBouquetOverlay } from './useBouquetOverlay.ts'

export default {
  rose_received(rose) {
    if (rose.is_bouquet) useBouquetOverlay().trigger(rose)
    else afterPlay(() => useToast().showOnce(`🌹 ${rose.sender_name ?? ''} sent you a rose!`, 'success'))
  },
  // A bonus of 0 reads as +5, just like a missing one.
  rose_bloomed: rose =>
    afterPlay(() =>
      useToast().showOnce(
        `A rose you received has fully bloomed! +${rose?.trust_bonus || 5} trust`,
        'success',
      ),
    ),
} satisfies Listeners
