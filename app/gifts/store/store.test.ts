/*
 * Runs the gift store against a faked backend: buying, giving, cashing out and reading lists.
 * Reads are answered from `replies`, writes go to `post`, and the toasts' texts gather in `said`.
 * Every test starts with 1000 cents, 3000 points and two roses in the inventory, already loaded.
 */
import { afterEach, beforeEach, expect, it, test, vi } from 'vitest'
import { STILL_BUYING } from '#core/gifts/purchases.ts'
import { tellSessionEnded } from '#core/page/session-end.ts'
import type { GiftCatalogItem, InventoryItem } from '#core/records/gifts.ts'
import { router } from '../../boot/router.ts'
import { useGifts } from '../useGifts.ts'

const rose: GiftCatalogItem = { id: 2, name: 'Rose', emoji: '🌹', price_cents: 200 }
const kept: InventoryItem = { inventory_id: 1, item_id: 2, item_name: 'Rose', item_emoji: '🌹', quantity: 2 }
const ben = { profile_secure_id: 'ben', nick_name: 'Ben' }

/** What the backend answers, by the end of its address. */
let replies: Record<string, unknown>
const post = vi.fn()
const said: string[] = []
let gifts: ReturnType<typeof useGifts>

beforeEach(async () => {
  vi.useFakeTimers()
  tellSessionEnded()
  said.length = 0
  replies = {
    wallet: { balance_cents: 1000, points_balance: 3000 },
    inventory: [kept],
    'send-matches': [ben],
  }
  // A path without an entry is answered with undefined and does not fail.
  const get = async (path: string) => replies[path.split('/').at(-1)!]
  vi.stubGlobal('ApiUtils', { get, post })
  vi.stubGlobal('ToastUtils', { show: (text: string) => said.push(text) })
  post.mockReset().mockResolvedValue({})
  gifts = useGifts()
  // A cash-out is checked against the points in the wallet, so the wallet has to be there before a
  // test begins.
  await Promise.all([gifts.loadWallet(), gifts.loadInventory()])
})
afterEach(() => {
  vi.useRealTimers()
})

it('buys one gift at a time and marks it for a moment', async () => {
  void gifts.buyItem(rose)
  // The first purchase is still open, so this one only gets a toast and sends nothing.
  void gifts.buyItem({ ...rose, id: 3 })
  // Set before the first purchase is answered, so the read that follows the payment finds three
  // roses.
  replies.inventory = [{ ...kept, quantity: 3 }]
  // Lets the waiting promises run without using up any of the 1500 ms of the mark.
  await vi.advanceTimersByTimeAsync(0)
  expect(post.mock.calls).toEqual([['/api/gifts/buy', { item_id: 2 }, { now: true }]])
  // Nobody is left to wonder about the other one.
  expect(said).toEqual([STILL_BUYING, '🌹 Rose added to inventory!'])
  // The mark outlives the purchase: the next gift can be bought while this one is still marked.
  expect([gifts.justBoughtItemId.value, gifts.buyingItem.value]).toEqual([2, null])
  expect(gifts.inventory.value[0]!.quantity).toBe(3)
  await vi.advanceTimersByTimeAsync(1500)
  expect(gifts.justBoughtItemId.value).toBe(null)
})

test('a gift out of the inventory goes once, though its answer got lost', async () => {
  const told: unknown[] = []
  window.addEventListener('lu:gift-sent', ({ detail }) => told.push(detail), { once: true })
  gifts.openInventorySheet(kept)
  // Nobody is chosen yet, so this returns before anything is sent.
  await gifts.sendFromInventory()
  expect(post).not.toHaveBeenCalled()
  gifts.selectedMatch.value = ben
  gifts.giftMessage.value = ' For you '
  post.mockImplementation(async () => {
    // The gift did leave, from 2 to 1, and only the answer is lost. The lower quantity is what can
    // still tell that it went.
    replies.inventory = [{ ...kept, quantity: 1 }]
    throw new TypeError('Failed to fetch')
  })
  await gifts.sendFromInventory()
  const request = {
    receiver_profile_secure_id: 'ben',
    item_id: 2,
    message: 'For you',
    client_id: expect.any(String),
  }
  expect(post.mock.calls).toEqual([['/api/gifts/send-from-inventory', request, { now: true }]])
  // The kept rose has no price, so the event carries the usual 500 cents. Its emoji comes from the
  // inventory, as no reply brought one.
  expect([said, told]).toEqual([['🌹 sent to Ben!'], [{ priceCents: 500 }]])
  expect([gifts.showInventorySheet.value, gifts.giftMessage.value]).toEqual([false, ''])
})

test('a gift that is still on its way to one person holds up none for another', async () => {
  const cleo = { profile_secure_id: 'cleo', nick_name: 'Cleo' }
  // One entry for each request, so that the test decides which is answered and when.
  const answers: (() => void)[] = []
  post.mockImplementation(() => new Promise(resolve => answers.push(() => resolve({}))))
  const send = async (to: typeof ben) => {
    // Choosing again sets `sending` back to false, or the second gift would be held up by the
    // first.
    gifts.selectItem(rose)
    gifts.selectedMatch.value = to
    void gifts.sendGift()
    await vi.advanceTimersByTimeAsync(0)
  }
  await send(ben)
  await send(cleo)
  expect(post.mock.calls.map(([, body]) => body.receiver_profile_secure_id)).toEqual(['ben', 'cleo'])
  answers[0]!()
  await vi.advanceTimersByTimeAsync(0)
  // Ben's answer brings its toast but belongs to an earlier choice: it neither ends the sending to
  // Cleo nor clears her from the sheet.
  expect([said, gifts.sending.value, gifts.selectedMatch.value]).toEqual([['🌹 sent to Ben!'], true, cleo])
})

// A row without a reply is refused before any request. The limits are 1000 points and the balance
// of 3000, which may be spent whole; 1500.9 is cut to 1500.
test.each([
  ['', undefined, 'Minimum cash-out is 1,000 Points'],
  ['999', undefined, 'Minimum cash-out is 1,000 Points'],
  ['3001', undefined, 'Insufficient points balance'],
  ['1500.9', { status: 'paid', payout_formatted: '$15.00' }, 'Cash-out approved! $15.00 will be processed.'],
  ['3000', { status: 'pending' }, 'Cash-out requested. You will be notified when processed.'],
])('a cash-out of "%s" points, answered %j: %s', async (entry, reply, text) => {
  post.mockResolvedValue(reply)
  gifts.cashoutPoints.value = entry
  gifts.showCashoutSheet.value = true
  expect(await gifts.requestCashout(entry)).toBe(!!reply)
  expect(post.mock.calls.map(([, body]) => body)).toEqual(
    reply ? [{ points_requested: Math.floor(+entry) }] : [],
  )
  expect(said).toEqual([text])
  // Only a paid cash-out closes the sheet and empties the field. After a refusal the entry can be
  // corrected.
  expect([gifts.showCashoutSheet.value, gifts.cashoutPoints.value]).toEqual(
    reply ? [false, ''] : [true, entry],
  )
})

it('leaves the next cash-out alone that is being typed when the last one is answered', async () => {
  let answer = (_: unknown) => {}
  post.mockReturnValue(new Promise(resolve => (answer = resolve)))
  gifts.cashoutPoints.value = '1000'
  gifts.showCashoutSheet.value = true
  const first = gifts.requestCashout('1000')
  await vi.advanceTimersByTimeAsync(0)
  // The field no longer holds the '1000' that was sent, so the answer must leave both the sheet
  // and the '20' alone.
  gifts.cashoutPoints.value = '20'
  answer({ status: 'pending' })
  expect(await first).toBe(true)
  expect([gifts.showCashoutSheet.value, gifts.cashoutPoints.value]).toEqual([true, '20'])
})

// The first refusal brings no description of its own, so the standard sentence is shown. The
// second shows its own detail.
test.each([
  [
    { status: 403, detail: { reason: 'tax_verification_required' } },
    'Complete your W-9 to continue cashing out.',
  ],
  [{ status: 400, detail: 'Not today' }, 'Not today'],
])('a cash-out refused with %j keeps its entry', async (error, text) => {
  // Nothing navigates for real. Only the refusal over tax may lead to the tax profile.
  const push = vi.spyOn(router, 'push').mockResolvedValue(undefined)
  post.mockRejectedValue(error)
  gifts.cashoutPoints.value = '1000'
  expect(await gifts.requestCashout('1000')).toBe(false)
  expect([said, gifts.cashoutPoints.value]).toEqual([[text], '1000'])
  expect(push.mock.calls).toEqual(error.status === 403 ? [['/tax-profile']] : [])
  push.mockRestore()
})

it('takes a reply of another shape for an empty list', async () => {
  // The catalog comes wrapped in `items` and is unwrapped; the transactions are an object without
  // a list and count as none.
  Object.assign(replies, { catalog: { items: [rose] }, transactions: {} })
  await Promise.all([gifts.loadCatalog(), gifts.loadWalletTransactions()])
  expect([gifts.catalog.value, gifts.walletTransactions.value]).toEqual([[rose], []])
})
