import { beforeEach, expect, it, test, vi } from 'vitest'
import type { GiftCatalogItem, GiftWallet } from '#core/records/gifts.ts'
import { useGifts } from './useGifts.ts'

const api = { get: vi.fn(), post: vi.fn() }
const show = vi.fn()
const rose: GiftCatalogItem = { id: 2, name: 'Rose', emoji: '🌹', price_cents: 200 }
const heart = { ...rose, id: 6 }

let gifts: ReturnType<typeof useGifts>
beforeEach(() => {
  api.get.mockReset().mockResolvedValue({ balance_cents: 100 })
  api.post.mockReset().mockResolvedValue({ gift_transaction_id: 1, item_emoji: '🌹' })
  show.mockReset()
  gifts = useGifts({ api: api as never, haptics: { impact: vi.fn() }, toast: { show } })
  gifts.selectedItem.value = rose
  gifts.showGiftSheet.value = true
  gifts.wallet.value = { balance_cents: 100 } as GiftWallet
})
const send = () => gifts.sendGift({ receiverSecureId: 'ben' })

it('sends one gift at a time, tells its price, and closes the sheet', async () => {
  const told: unknown[] = []
  window.addEventListener('lu:gift-sent', ({ detail }) => told.push(detail), { once: true })
  gifts.giftMessage.value = '  '
  expect(await Promise.all([send(), send()])).toEqual([
    expect.objectContaining({ gift_transaction_id: 1 }),
    undefined,
  ])
  expect(api.post.mock.calls).toEqual([
    ['/api/gifts/send', { receiver_profile_secure_id: 'ben', item_id: 2 }],
  ])
  expect(told).toEqual([{ priceCents: 200 }])
  expect([gifts.showGiftSheet.value, gifts.selectedItem.value, gifts.sending.value]).toEqual([
    false,
    null,
    false,
  ])
})

it('leaves a gift alone that was chosen while another was on its way', async () => {
  const sent = send()
  gifts.selectedItem.value = heart
  gifts.giftMessage.value = 'For you'
  await sent
  expect([gifts.showGiftSheet.value, gifts.selectedItem.value, gifts.giftMessage.value]).toEqual([
    true,
    heart,
    'For you',
  ])
})

it.each([
  ['was paid: it counts as sent', { balance_cents: 0 }, '🌹 sent!', false],
  ['may have been paid: nothing can be sent before the wallet was read', null, 'Failed to send gift', false],
])('a gift whose answer got lost and that %s', async (_, wallet, said, isOpen) => {
  api.post.mockRejectedValue(new TypeError('Failed to fetch'))
  if (wallet) api.get.mockResolvedValue(wallet)
  else api.get.mockRejectedValue(new TypeError('Failed to fetch'))
  await send()
  expect([show.mock.calls[0]![0], gifts.showGiftSheet.value]).toEqual([said, isOpen])
})

test.each([
  [{ status: 400, detail: 'Insufficient balance: add coins' }, undefined],
  [{ status: 404, detail: 'This person is no longer here.' }, 'This person is no longer here.'],
  [{ status: 500, detail: 'x'.repeat(101) }, 'Failed to send gift'],
])('refused with %j the choice stays', async (refusal, said) => {
  api.post.mockRejectedValue(refusal)
  const result = await send()
  expect(result).toEqual(said ? undefined : { ok: false, recoverable: true, reason: 'insufficient_balance' })
  expect(show.mock.calls).toEqual(said ? [[said, 'error']] : [])
  expect([gifts.showGiftSheet.value, gifts.selectedItem.value]).toEqual([true, rose])
})
