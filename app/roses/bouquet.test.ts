/*
 * Mounts the overlay, triggers a bouquet and compares the whole text of the card with its spaces
 * collapsed. The second case, with 0 free roses and no message, must show neither part.
 */
import { mount } from '@vue/test-utils'
import { afterEach, expect, test } from 'vitest'
import { nextTick } from 'vue'
import { tellSessionEnded } from '#core/page/session-end.ts'
import BouquetOverlay from './BouquetOverlay.vue'
import { useBouquetOverlay } from './useBouquetOverlay.ts'

// One that shows keeps the next from coming.
afterEach(tellSessionEnded)

test.each([
  [{ quantity: 12, free_roses_earned: 2, message: 'For you' }, 'sent you 12 roses (2 free!)"For you"'],
  [{ quantity: 6, free_roses_earned: 0 }, 'sent you 6 roses'],
])('a bouquet with %j reads "%s"', async (given, words) => {
  const overlay = mount(BouquetOverlay)
  // The new payload is rendered only after the next tick.
  useBouquetOverlay().trigger({ is_bouquet: true, sender_name: 'Ben', ...given })
  await nextTick()
  expect(overlay.get('.card').text().replace(/\s+/g, ' ')).toBe(`💐Rose BouquetBen ${words}Auto-dismissing…`)
  overlay.unmount()
})
