/*
 * Drives buying, sending, cashing out and the tax banner through their real modules, with only the
 * browser's surroundings stubbed. The stubbed `fetch` looks up its answer in `replies` by the last
 * part of the address and notes the request in `asked`, while toasts gather in `said`. Before each
 * test the wallet and the inventory are read once, so that every test starts from the same balance
 * and one kept gift.
 */
import { afterEach, beforeAll, beforeEach, expect, it, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { STILL_BUYING } from '#core/gifts/purchases.ts'
import type { DialogUtilsModule } from '#core/globals/dialogs.ts'
import { tellSessionEnded } from '#core/page/session-end.ts'
import type { GiftCatalogItem, InventoryItem } from '#core/records/gifts.ts'
import {
  cashout,
  cashoutPayoutPreview,
  formatCashoutTime,
  openCashoutSheet,
  resetCashout,
  submitCashout,
} from './cashout/cashout.ts'
import '#web/http/api.ts'
import { cashouts, catalog, inventory, taxStatus, wallet } from './own-gifts.ts'
import {
  openSendFromInventoryModal,
  openSendGiftModal,
  resetSending,
  sendFromInventory,
  sendGiftDirect,
  sending,
} from './sending/sending.ts'
import { buyItem, buying } from './shop/buy.ts'
import { taxBannerClass, taxBannerCopy, taxBannerTitle } from './wallet/tax.ts'
import { canAfford, pointsFormatted, useWallet } from './wallet/wallet.ts'

const rose: GiftCatalogItem = { id: 2, name: 'Rose', emoji: '🌹', price_cents: 200 }
const kept: InventoryItem = {
  inventory_id: 1,
  item_id: 2,
  item_name: 'Rose',
  item_emoji: '🌹',
  quantity: 2,
}
const ben = { profile_secure_id: 'ben', nick_name: 'Ben' }

/** What the backend answers, by the end of its address: JSON, a refusal, or what gives one. */
let replies: Record<string, unknown>
/**
 * A request without a body is noted by name alone, one with a body as name, space and body.
 */
let asked: string[]
let said: string[]

/**
 * A yes resolves; a no is a rejection, which a test has to set up for itself.
 */
const confirm = vi.fn(async (..._: Parameters<DialogUtilsModule['confirm']>) => true as const)
/**
 * An undefined detail vanishes in JSON, which leaves a refusal with an empty object.
 */
const refusal = (status: number, detail?: unknown) => new Response(JSON.stringify({ detail }), { status })
/**
 * The space sets apart the requests that carried a body.
 */
const posts = () => asked.filter(line => line.includes(' '))

// No component is mounted here, so the wallet's effects get a scope of their own, which lasts for
// all the tests.
beforeAll(() => effectScope().run(useWallet))
beforeEach(async () => {
  vi.useFakeTimers()
  resetSending()
  resetCashout()
  asked = []
  said = []
  replies = {
    wallet: { balance_cents: 1000, points_balance: 3000, points_formatted: '3,000 Points' },
    inventory: [kept],
    'send-matches': [ben],
    transactions: [],
  }
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.stubGlobal('fetch', async (address: string, { body }: RequestInit = {}) => {
    const name = address.split('/').at(-1)!
    asked.push(body ? `${name} ${body}` : name)
    const given = replies[name]
    // A function is called when the request comes, so it can change other replies or hold its
    // answer back.
    const reply = typeof given === 'function' ? await given() : given
    // An Error stands for a connection that failed, unlike a `Response` with an error status,
    // which is an answer.
    if (reply instanceof Error) throw reply
    // A name without a reply is answered with an empty object.
    return reply instanceof Response ? reply : Response.json(reply ?? {})
  })
  const show = (text: string) => said.push(text)
  vi.stubGlobal('ToastUtils', { show, showOnce: show, showToast: show })
  vi.stubGlobal('DialogUtils', { confirm })
  await Promise.all([wallet.read(), inventory.read()])
  // Forgets the two readings above, so that a test sees only its own requests.
  asked = []
})
afterEach(() => {
  vi.useRealTimers()
})

it('buys nothing before the person has said yes to its price', async () => {
  confirm.mockRejectedValueOnce(false)
  await buyItem(rose)
  // The button itself names the price: 200 cents read as $2.00.
  expect(confirm.mock.lastCall![2]).toEqual({ confirmText: 'Buy Rose · $2.00' })
  expect(posts()).toEqual([])
})

it('buys one gift at a time, and marks it for a moment', async () => {
  // Not awaited, so that the second purchase falls into the time of the first. It is turned away
  // with a toast and sends nothing.
  const first = buyItem(rose)
  void buyItem({ ...rose, id: 3 })
  await first
  expect([posts(), said]).toEqual([['buy {"item_id":2}'], [STILL_BUYING, '🌹 Rose added to your inventory!']])
  expect([buying.buyingItemId, buying.justBoughtItemId]).toEqual([null, 2])
  // Whatever was asked after the purchase must be exactly the two things it changed: the inventory
  // and the wallet.
  expect(asked.slice(asked.indexOf(posts()[0]!) + 1).sort()).toEqual(['inventory', 'wallet'])
  vi.advanceTimersByTime(1500)
  expect(buying.justBoughtItemId).toBe(null)
})

// A short text is passed on as it is. An object or a text of 101 characters gives way to the
// general message, and missing tax papers are left to the shared module, without a toast.
test.each([
  [refusal(400, 'Not today'), ['Not today']],
  [refusal(400, { error: 'closed' }), ['Purchase failed']],
  [refusal(400, 'x'.repeat(101)), ['Purchase failed']],
  [refusal(403, { reason: 'tax_verification_required' }), []],
])('a purchase that is refused, case %#', async (reply, texts) => {
  const handleCashoutGateError = vi.fn(error => !!error.detail.reason)
  vi.stubGlobal('TaxComplianceUtils', { handleCashoutGateError })
  replies.buy = reply
  await buyItem(rose)
  expect([said, buying.buyingItemId]).toEqual([texts, null])
  // The tax module is asked only about the 403, not about the refusals with status 400.
  expect(handleCashoutGateError).toHaveBeenCalledTimes(texts.length ? 0 : 1)
})

it('sends a gift to whoever is chosen, with their note', async () => {
  openSendGiftModal(rose)
  // Nobody is chosen yet, so nothing may be sent.
  await sendGiftDirect()
  expect(posts()).toEqual([])
  // Lets waiting promises finish under the fake clock.
  await vi.advanceTimersByTimeAsync(0)
  sending.selectedMatch = ben
  sending.recipientMessage = ' For you '
  replies.send = refusal(400, 'insufficient balance: 3 coins')
  await sendGiftDirect()
  // After a refusal the dialog stays open and the note keeps its spaces, ready for another try.
  expect([said, sending.showSendModal, sending.recipientMessage]).toEqual([
    ['insufficient balance: 3 coins'],
    true,
    ' For you ',
  ])
  replies.send = { item_emoji: '🌹', item_name: 'Red Rose' }
  await sendGiftDirect()
  // The note is trimmed on its way out. The `client_id` differs from run to run, so any text will
  // do.
  expect(posts().at(-1)).toMatch(
    /^send {"receiver_profile_secure_id":"ben","item_id":2,"message":"For you","client_id":"[^"]+"}$/,
  )
  // The name in the reply wins over the one in the catalog: "Red Rose", not "Rose".
  expect([said.at(-1), sending.showSendModal]).toEqual(['🌸 🌹 Red Rose sent to Ben!', false])
})

it('gives a kept gift once, though its answer got lost, and closes only its own dialog', async () => {
  openSendFromInventoryModal(kept)
  sending.selectedMatch = ben
  // A note of nothing but spaces counts as none and is left out of the request.
  sending.recipientMessage = '  '
  // The gift is taken, as the quantity falling from 2 to 1 shows, but the answer is lost on the
  // way back.
  replies['send-from-inventory'] = () => {
    replies.inventory = [{ ...kept, quantity: 1 }]
    return new TypeError('Failed to fetch')
  }
  const sent = sendFromInventory()
  // Another dialog opens while the first gift is still on its way, so the late outcome must not
  // close it.
  openSendGiftModal(rose)
  await vi.advanceTimersByTimeAsync(60_000)
  await sent
  // A whole minute has passed, and still the gift was sent only once.
  expect(posts()).toHaveLength(1)
  expect(posts()[0]).not.toContain('message')
  expect([said, sending.showSendModal, inventory.value.value![0]!.quantity]).toEqual([
    ['🌸 🌹 Rose sent to Ben!'],
    true,
    1,
  ])
})

// The balance is 3,000 points: exactly 3000 goes through and 3001 doesn't. An entry of 1500.9 is
// sent as 1500, and one with a comma is refused.
test.each([
  ['999', undefined, 'Minimum cash-out is 1,000 Points'],
  ['1,500', undefined, 'Minimum cash-out is 1,000 Points'],
  ['3001', undefined, 'Insufficient points balance'],
  ['1500.9', { status: 'paid', payout_formatted: '$15.00' }, 'Cash-out approved! $15.00 will be processed.'],
  ['3000', { status: 'rejected' }, 'Cash-out requested. You will be notified when processed.'],
  ['3000', refusal(500), 'Cash-out failed'],
])('a cash-out of "%s" points, case %#: %s', async (entry, reply, text) => {
  replies.cashout = reply
  openCashoutSheet()
  cashout.cashoutPoints = entry
  const isSent = !!reply
  // Submitting twice at once must not send twice.
  await Promise.all([submitCashout(), submitCashout()])
  expect(posts()).toEqual(isSent ? [`cashout {"points_requested":${Math.floor(+entry)}}`] : [])
  // A refused entry is told by both calls, so the texts are compared as a set.
  expect(new Set(said)).toEqual(new Set([text]))
  const isDone = isSent && !(reply instanceof Response)
  expect([cashout.showCashoutSheet, cashout.cashoutPoints]).toEqual(isDone ? [false, ''] : [true, entry])
})

it('leaves the next cash-out alone that is being typed when the last one is answered', async () => {
  let answer = (_: unknown) => {}
  // Holds the answer back until the test gives it.
  replies.cashout = () => new Promise(resolve => (answer = resolve))
  openCashoutSheet()
  cashout.cashoutPoints = '1000'
  const first = submitCashout()
  // The request has to reach `fetch` first, or `answer` would still be the empty function.
  await vi.advanceTimersByTimeAsync(0)
  cashout.cashoutPoints = '20'
  answer(Response.json({ status: 'pending' }))
  await first
  // The entry is no longer the 1000 that was sent, so neither it nor the sheet is touched.
  expect([cashout.showCashoutSheet, cashout.cashoutPoints]).toEqual([true, '20'])
})

test('the payout follows the entry; earlier requests that came as no list are not told as none', async () => {
  cashout.cashoutPoints = '250'
  // The preview works below the minimum too: 250 points are worth $2.50.
  expect(cashoutPayoutPreview()).toBe('$2.50')
  replies.history = {}
  await cashouts.read()
  // Undefined means not known, whereas an empty list would claim that there were no requests.
  expect(cashouts.value.value).toBeUndefined()
  expect([formatCashoutTime('2026-03-02T12:00:00'), formatCashoutTime('soon')]).toEqual(['Mar 2, 2026', ''])
})

it('keeps what it has when something cannot be read', async () => {
  // Three ways to fail: a refusal, a lost connection and a catalog that is no list.
  replies = { wallet: refusal(500), inventory: new TypeError('Failed to fetch'), catalog: {} }
  await Promise.all([wallet.read(), inventory.read(), catalog.read()])
  expect([pointsFormatted.value, inventory.value.value, catalog.value.value]).toEqual([
    '3,000 Points',
    [kept],
    [],
  ])
  // The wallet still holds 1000 cents, enough for 200 but not for 1001.
  expect([canAfford(rose), canAfford({ ...rose, price_cents: 1001 })]).toEqual([true, false])
  // With the session's end the balance goes as well, unlike after a failed reading.
  tellSessionEnded()
  expect([pointsFormatted.value, canAfford(rose)]).toEqual(['0 Points', false])
})

it('tells where somebody stands with their taxes, while that is known', async () => {
  const getTaxStatus = vi.fn()
  vi.stubGlobal('TaxComplianceUtils', { getTaxStatus })
  getTaxStatus.mockResolvedValueOnce({ annual_earnings_cents: 100, annual_earnings_formatted: '$1.00' })
  // The banner follows the shared tax status, so this one reading changes its class, title and
  // copy.
  await taxStatus.read()
  expect([taxBannerClass.value, taxBannerTitle.value, taxBannerCopy.value]).toEqual([
    'tax-status-banner--info',
    'Cash-out tax progress',
    '$1.00 in approved cashouts this year.',
  ])
})
