/*
 * Drives the sending of a gift through `useGifts`, with the API and the toasts replaced by mocks.
 * Each test starts from an ended session and an empty local storage, with a wallet of 300 cents
 * loaded, a rose for 200 chosen and the sheet open. From there the tests follow what happens to
 * the choice, the sheet and the toasts when a send succeeds, overlaps with something else, loses
 * its answer or is refused.
 */
import { beforeEach, expect, it, test, vi } from 'vitest'
import { tellSessionEnded } from '#core/page/session-end.ts'
import type { GiftCatalogItem } from '#core/records/gifts.ts'
import { useGifts } from './useGifts.ts'

const get = vi.fn()
const post = vi.fn()
const show = vi.fn()
const rose: GiftCatalogItem = { id: 2, name: 'Rose', emoji: '🌹', price_cents: 200 }
const heart = { ...rose, id: 6 }

let gifts: ReturnType<typeof useGifts>
beforeEach(async () => {
  // The wallet belongs to the module and outlives a test; ending the session empties it before the
  // next one.
  tellSessionEnded()
  // The same person may be back, and try again what was on its way.
  localStorage.clear()
  vi.stubGlobal('ApiUtils', { get, post })
  vi.stubGlobal('ToastUtils', { show })
  get.mockReset().mockResolvedValue({ balance_cents: 300 })
  post.mockReset().mockResolvedValue({ gift_transaction_id: 1, item_emoji: '🌹' })
  show.mockReset()
  gifts = useGifts()
  gifts.selectedItem.value = rose
  gifts.showGiftSheet.value = true
  await gifts.loadWallet()
})
const send = () => gifts.sendGift({ receiverSecureId: 'ben' })

it('sends one gift at a time, tells its price, and closes the sheet', async () => {
  const told: unknown[] = []
  window.addEventListener('lu:gift-sent', ({ detail }) => told.push(detail), { once: true })
  gifts.giftMessage.value = '  '
  // Both calls start before either is awaited. The second gives undefined and posts nothing, which
  // is why `post` has a single call below.
  expect(await Promise.all([send(), send()])).toEqual([
    expect.objectContaining({ gift_transaction_id: 1 }),
    undefined,
  ])
  const gift = { receiver_profile_secure_id: 'ben', item_id: 2, client_id: expect.any(String) }
  expect(post.mock.calls).toEqual([['/api/gifts/send', gift, { now: true }]])
  expect(told).toEqual([{ priceCents: 200 }])
  expect([gifts.showGiftSheet.value, gifts.selectedItem.value, gifts.sending.value]).toEqual([
    false,
    null,
    false,
  ])
})

it('leaves a gift alone that was chosen while another was on its way', async () => {
  const sent = send()
  // The choice changes while the rose is still on its way. Its success must then clear neither the
  // heart, nor the new message, nor the sheet.
  gifts.selectedItem.value = heart
  gifts.giftMessage.value = 'For you'
  await sent
  expect([gifts.showGiftSheet.value, gifts.selectedItem.value, gifts.giftMessage.value]).toEqual([
    true,
    heart,
    'For you',
  ])
})

it('counts as sent what was paid though the answer got lost', async () => {
  // The balance falls from 300 to 100, the price of the rose, before the request fails. The wallet
  // read afterwards shows that the payment went through, so the result is an empty object rather
  // than a refusal, and the sheet closes.
  post.mockImplementation(async () => {
    get.mockResolvedValue({ balance_cents: 100 })
    throw new TypeError('Failed to fetch')
  })
  expect(await send()).toEqual({})
  expect([show.mock.calls[0]![0], gifts.showGiftSheet.value]).toEqual(['🌹 sent!', false])
})

it('leaves the next person alone with what the last one paid', async () => {
  let answer = (_: unknown) => {}
  post.mockReturnValue(new Promise(resolve => (answer = resolve)))
  const sent = send()
  // Waits until the request is out, so that the session ends between the payment and its answer.
  await vi.waitFor(() => expect(post).toHaveBeenCalled())
  tellSessionEnded()
  answer({})
  await sent
  expect([show.mock.calls, gifts.wallet.value, gifts.sending.value]).toEqual([[], null, false])
})

// The second column is the toast; undefined stands for no toast and a recoverable result that the
// caller can act on. For the 500 the wallet still reads 300, so nothing counts as paid, and the
// detail of 101 characters gives way to the general text.
test.each([
  [{ status: 400, detail: 'Insufficient balance: add coins' }, undefined],
  [{ status: 404, detail: 'This person is no longer here.' }, 'This person is no longer here.'],
  [{ status: 500, detail: 'x'.repeat(101) }, 'Failed to send gift'],
])('refused with %j the choice stays', async (refusal, said) => {
  post.mockRejectedValue(refusal)
  const result = await send()
  expect(result).toEqual(said ? undefined : { ok: false, recoverable: true, reason: 'insufficient_balance' })
  expect(show.mock.calls.map(([text]) => text)).toEqual(said ? [said] : [])
  expect([gifts.showGiftSheet.value, gifts.selectedItem.value]).toEqual([true, rose])
})
