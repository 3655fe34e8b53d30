/*
 * Pins the arithmetic of money.ts with tables of inputs and results: missing cents, typed points
 * and their payout, points earned from gifts, and which errors count as a lack of coins. Amounts
 * are mostly compared as formatted dollars, so `dollars` is tested along with them.
 */
import { expect, test } from 'vitest'
import {
  cashoutRefusal,
  dollars,
  earnedPoints,
  heldGifts,
  isInsufficientBalanceError,
  payout,
  shortfall,
  typedPoints,
} from './money.ts'

test.each([
  [500, 500, '$0.00'],
  [500, 250, '$2.50'],
  [500, 900, '$0.00'],
  [1999, undefined, '$19.99'],
  [undefined, 100, '$0.00'],
])('a price of %s with a balance of %s lacks %s', (price, balance, missing) => {
  expect(dollars(shortfall(price, balance))).toBe(missing)
})

// Parsing stops at the first character that is no digit: "1,500" becomes 1 point, worth $0.01 and
// below the minimum. A negative entry stays negative, and only its payout is raised to 0. The
// minimum is checked before the balance.
test.each([
  ['1000', 1000, '$10.00', undefined],
  ['1005.9', 2000, '$10.05', undefined],
  [' 1500', 1500, '$15.00', undefined],
  ['1001', 1000, '$10.01', 'Insufficient points balance'],
  ['1000', undefined, '$10.00', 'Insufficient points balance'],
  ['250', 1000, '$2.50', 'Minimum cash-out is 1,000 Points'],
  ['1,500', 9000, '$0.01', 'Minimum cash-out is 1,000 Points'],
  ['', 9000, '$0.00', 'Minimum cash-out is 1,000 Points'],
  ['-2000', 9000, '$0.00', 'Minimum cash-out is 1,000 Points'],
])('"%s" of %s points pay %s; refused: %s', (entry, held, worth, refusal) => {
  const points = typedPoints(entry)
  expect([dollars(payout(points)), cashoutRefusal(points, held)]).toEqual([worth, refusal])
})

test('half of an accepted gift becomes points, halves up; the inventory counts every copy', () => {
  const earned = (amount_cents: number, status = 'accepted') => earnedPoints({ amount_cents, status })
  // Half of 99 is 49.5, which rounds up to 50.
  expect([earned(99), earned(200), earned(250), earned(200, 'pending')]).toEqual([50, 100, 125, 0])
  expect(heldGifts([{ quantity: 2 }, { quantity: 3 }])).toBe(5)
})

// `rawDetail` wins over `detail`, and the words count only with status 400. A `detail` that is an
// object turns into "[object Object]", which doesn't match.
test.each([
  [{ status: 400, detail: 'Insufficient balance: 3 coins' }, true],
  [{ status: 400, rawDetail: 'insufficient balance', detail: 'Sorry' }, true],
  [{ status: 402, detail: 'Insufficient balance' }, false],
  [{ status: 400, detail: { error: 'insufficient balance' } }, false],
  [undefined, false],
])('%j is about missing coins: %s', (error, isShort) => {
  expect(isInsufficientBalanceError(error)).toBe(isShort)
})
