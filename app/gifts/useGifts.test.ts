import { beforeEach, expect, it, test, vi } from 'vitest'
import type { GiftCatalogItem } from '#core/records/gifts.ts'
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
