/*
 * Pins down how a rate-limited reply is read, and what a call says without the shared helper.
 */
import { expect, it } from 'vitest'
import { parseRateLimit, useApi } from './useApi.ts'

const limited = (remaining_time: unknown) => ({ detail: { error: 'rate_limited', remaining_time } })

// Zero and the text '42' still count as a rate limit, only without a usable wait; another status
// or body gives null altogether.
it.each([
  [429, limited(42), { retryAfterSeconds: 42 }],
  [429, { rawDetail: limited(42).detail, detail: 'Request failed' }, { retryAfterSeconds: 42 }],
  [429, limited(0), { retryAfterSeconds: null }],
  [429, limited('42'), { retryAfterSeconds: null }],
  [400, limited(42), null],
  [429, { detail: 'Slow down' }, null],
  [429, null, null],
])('reads the wait from a reply with status %i and %o', (status, source, result) => {
  expect(parseRateLimit(status, source)).toEqual(result)
})

it('says so when the shared helper is missing', async () => {
  await expect(useApi().get('/api/profile/me')).rejects.toThrow('ApiUtils not loaded')
})
