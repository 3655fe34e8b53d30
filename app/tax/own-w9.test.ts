/*
 * Checks what a W-9 submission reports when its own answer gets lost, judged by the status known
 * before and the one read afterwards.
 */
import { expect, test, vi } from 'vitest'
import { isUnclear } from '#core/errors/unclear.ts'
import { reading } from '#core/page/reading.ts'
import type { TaxStatus } from '#core/records/tax.ts'
import { submitting } from '#core/tax/own-w9.ts'

test.each([
  ['not_started', 'pending', 'it has arrived'],
  ['not_started', 'not_started', 'it has not'],
  ['pending', 'pending', 'nobody can tell'],
] as const)('an answer is lost; the status was %s and is %s: %s', async (before, now, outcome) => {
  const ask = vi.fn(async () => ({ tax_profile_status: now }) as TaxStatus)
  // The first read uses up `before`, and later ones get `now`, as if the backend had moved on
  // meanwhile.
  const status = reading(ask.mockResolvedValueOnce({ tax_profile_status: before } as TaxStatus))
  await status.read()
  const told = await submitting(status, () => Promise.reject(new TypeError('Failed to fetch'))).then(
    () => 'it has arrived',
    error => (isUnclear(error) ? 'nobody can tell' : 'it has not'),
  )
  expect(told).toBe(outcome)
})
