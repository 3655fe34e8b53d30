/*
 * Checks which title `taxNotice` picks for given earnings, threshold and block.
 */
import { expect, test } from 'vitest'
import { taxNotice } from './tax-notice.ts'

// The threshold itself already warns: 29,999 stays below the default, 30,000 reaches it. A
// threshold of 0 counts as given and isn't replaced by the default. A block outweighs low
// earnings.
test.each([
  [29_999, undefined, false, 'Cash-out tax progress'],
  [30_000, undefined, false, 'Tax verification coming up'],
  [26_000, 25_000, false, 'Tax verification coming up'],
  [0, 0, false, 'Tax verification coming up'],
  [100, undefined, true, 'Tax verification required'],
])('%s cents with a threshold of %s, blocked %s: %s', (cents, threshold, is_blocked, title) => {
  const status = { annual_earnings_cents: cents, warning_threshold_cents: threshold, is_blocked }
  expect(taxNotice({ ...status, annual_earnings_formatted: '$1.00' }).title).toBe(title)
})
