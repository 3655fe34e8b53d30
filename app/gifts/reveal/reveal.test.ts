/*
 * Mounts the gift overlay and checks its words, its confetti and the events that its buttons emit.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { resetSheets } from '#ui/sheets.ts'
import GiftRevealOverlay from './GiftRevealOverlay.vue'

beforeEach(resetSheets)
afterEach(() => {
  document.body.innerHTML = ''
})

// A replay has its own line and no confetti. Without a sender's name the line says "Someone".
test.each([
  [{ replay: false }, 'Ben sent you a gift!', 30],
  [{ replay: true }, 'Gift from Ben', 0],
  [{ senderName: undefined }, 'Someone sent you a gift!', 30],
])('opened with %j it reads "%s", with %i pieces of confetti', async (props, line, pieces) => {
  // There is no emoji here, so the card has to fall back on 🎁. The amount is in cents and is shown
  // without a thousands separator.
  const giftData = { item_name: 'Surprise', note: 'For the cat', amount_cents: 123456 }
  const overlay = mount(GiftRevealOverlay, {
    props: { visible: true, giftData, senderName: 'Ben', ...props },
  })
  await flushPromises()
  const card = document.querySelector('.gift-reveal .card')!
  for (const text of [line, '🎁', 'Surprise', '"For the cat"', '$1234.56'])
    expect(card.textContent).toContain(text)
  expect(document.querySelectorAll('.piece')).toHaveLength(pieces)
  // A click on the card itself must not close the overlay.
  card.dispatchEvent(new MouseEvent('click', { bubbles: true }))
  expect(overlay.emitted('close')).toBeUndefined()
  // The first button is passed over.
  const [, back, thanks] = card.querySelectorAll('button')
  back!.click()
  thanks!.click()
  expect(Object.keys(overlay.emitted())).toEqual(['send-back', 'say-thanks'])
})
