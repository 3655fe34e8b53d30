/*
 * Checks the one-line preview of a message's gifts, and the opening of several at once: first with
 * a failing server, then with one that answers, then with nothing left to open.
 */
import { expect, it } from 'vitest'
import type { ChatGiftEntry } from '#core/records/chat.ts'
import { ME, messageOf, openPage } from '../test-page.ts'
import { findMessage, putMessage } from '../timeline/messages.ts'
import { allOpened, formatGiftPreview, handleOpenBulk } from './several.ts'

const gift = (gift_transaction_id: number, opened = false): ChatGiftEntry => ({
  gift_transaction_id,
  opened,
  item_emoji: '🌹',
  item_name: 'Rose',
  amount_cents: 100,
})

it.each([
  [{ gifts: [gift(1), gift(2), gift(3)], content: ' Enjoy ' }, '🎁 3 gifts · Enjoy'],
  [{ gift_data: gift(1), content: '' }, '🎁 Gift'],
  [{ gift_data: gift(1), content: 'For you' }, '🎁 Gift · For you'],
  [{ content: 'Hello' }, undefined],
])('a message with gifts in one line: %o', (message, line) => {
  expect(formatGiftPreview(message)).toBe(line)
})

it('opens what is still closed, and keeps the others as they were', async () => {
  let answer: unknown = 500
  const { asked, toasts } = openPage(() => answer)
  const opened = () => findMessage(1)!.gifts!.map(({ opened_at }) => opened_at)
  // Gift 1 counts as opened but has no time, so its time staying undefined shows that it was left
  // alone.
  putMessage(messageOf(1, 2, ME, { message_type: 'gift', gifts: [gift(1, true), gift(2), gift(3)] }))
  await handleOpenBulk(findMessage(1)!)
  expect([toasts, opened()]).toEqual([['Could not open gifts'], [undefined, undefined, undefined]])
  // The reply covers only gifts 2 and 3, the ones that were closed.
  answer = [2, 3].map(gift_transaction_id => ({ gift_transaction_id, opened_at: 'now' }))
  await handleOpenBulk(findMessage(1)!)
  expect([opened(), allOpened(findMessage(1)!.gifts)]).toEqual([[undefined, 'now', 'now'], true])
  await handleOpenBulk(findMessage(1)!)
  // Three calls make two requests, as the last one finds nothing closed and returns before it
  // asks.
  expect(asked).toHaveLength(2)
})
