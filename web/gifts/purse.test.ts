/*
 * Tests that a purchase whose outcome is unclear isn't sent a second time, whichever window,
 * sign-in or fault comes between. Each `openWindow` makes a purse of its own, while the books in
 * `localStorage` are common to all, as between real windows. `balance` plays the backend's wallet
 * and `send` the request; a test lowers the balance by 10 to show that a payment went through.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { UNCLEAR } from '#core/errors/unclear.ts'
import { paymentBooks } from '#core/gifts/own-books.ts'
import { Purse } from '#core/gifts/purse.ts'
import type { GiftWallet } from '#core/records/gifts.ts'
import { giftKeys } from '#core/storage/gifts.ts'
import { tokenOf } from '../session/test-page.ts'

const unclear = { outcome: 'unclear', error: { isTimeout: true, detail: UNCLEAR } }
const sent = { outcome: 'paid', reply: 'sent' }
const lost = { isTimeout: true }

let balance: number
const send = vi.fn()
const earlier = vi.fn()
/** As another window of whoever is signed in has it. */
const openWindow = () =>
  new Purse(
    async () => ({ balance_cents: balance }) as GiftWallet,
    () => {},
    paymentBooks(giftKeys.openPayments),
  )
const signIn = (id: number) => localStorage.setItem('jwt', tokenOf(id))
async function pay(purse: Purse, name = 'a rose for Ben') {
  // Not awaited yet: the purse waits on the faked clock, which has to be moved on before the
  // payment can settle.
  const payment = purse.pay({ name, cents: 10, send, onEarlier: earlier })
  await vi.advanceTimersByTimeAsync(20_000)
  return payment
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.resetAllMocks()
  localStorage.clear()
  signIn(1)
  balance = 100
})
afterEach(() => {
  vi.useRealTimers()
})

it('pays once, in whichever window somebody tries again', async () => {
  const [first, second] = [openWindow(), openWindow()]
  // Only the first request gets lost. The second window would succeed if it sent one, so its
  // unclear outcome shows that it didn't.
  send.mockRejectedValueOnce(lost).mockResolvedValue('sent')
  expect([await pay(first), await pay(second)]).toEqual([unclear, unclear])
  // 100 less the price of 10: the lost request was carried out after all. The next try reports it
  // as paid, without a reply and without sending.
  balance = 90
  expect(await pay(second)).toEqual({ outcome: 'paid' })
  expect([send, earlier].map(({ mock }) => mock.calls.length)).toEqual([1, 1])
  // With the old payment settled, the same purchase counts as a new one and is sent again.
  expect([await pay(first), await pay(second)]).toEqual([sent, sent])
})

it('takes what another window has paid for no payment of its own', async () => {
  const [first, second] = [openWindow(), openWindow()]
  // Makes this window remember 100, which the other window's payment is about to make outdated.
  await second.read()
  send.mockImplementationOnce(async () => {
    balance = 90
    return 'sent'
  })
  expect(await pay(first)).toEqual(sent)
  // Never paid: the balance that this window knew was of before the other one's.
  send.mockRejectedValueOnce(lost)
  // The fall from 100 to 90 was Ben's rose. Taken for Cleo's, it would report a gift as paid that
  // never was.
  expect(await pay(second, 'a rose for Cleo')).toEqual(unclear)
  send.mockImplementationOnce(async () => {
    balance = 80
    return 'sent'
  })
  expect(await pay(first)).toEqual(sent)
  expect(await pay(second, 'a rose for Cleo')).toEqual(unclear)
})

it('knows after a sign-out and the return what was on its way, and tells nobody else', async () => {
  send.mockRejectedValueOnce(lost).mockResolvedValue('sent')
  expect(await pay(openWindow())).toEqual(unclear)
  signIn(2)
  // The same purchase by another person isn't held up by the first one's open payment.
  expect(await pay(openWindow())).toEqual(sent)
  expect(JSON.stringify({ ...localStorage })).not.toMatch(/rose|Ben/)
  signIn(1)
  expect(await pay(openWindow())).toEqual(unclear)
})

it.each([
  ['storage is full', () => vi.spyOn(Storage.prototype, 'setItem').mockThrow(new Error('Full'))],
  ['a window sleeps in its turn', () => vi.spyOn(navigator.locks, 'request').mockRejectedValue(lost)],
])('pays once in this window though %s', async (_, hinder) => {
  hinder()
  const purse = openWindow()
  send.mockRejectedValueOnce(lost)
  // With storage or locks failing, what this window itself remembers has to keep the second try
  // from being sent.
  expect([await pay(purse), await pay(purse)]).toEqual([unclear, unclear])
  expect(send).toHaveBeenCalledOnce()
})
