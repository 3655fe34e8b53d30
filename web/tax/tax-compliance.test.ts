/*
 * Checks the tax helpers through `window.TaxComplianceUtils`, which the import sets once for both
 * tests. The first test replaces `fetch` with fixed replies; the second replaces toast and
 * navigation to see which errors lead to the tax profile.
 */
import { beforeAll, expect, test, vi } from 'vitest'

beforeAll(() => import('./tax-compliance.ts'))
const answer = (body: string, status = 200) =>
  vi.stubGlobal(
    'fetch',
    vi.fn(async () => new Response(body, { status })),
  )

test('a good reply may be empty; a refusal carries its status and detail', async () => {
  const tax = window.TaxComplianceUtils!
  answer('')
  expect(await tax.submitW9({} as never)).toEqual({})
  answer('{"detail":"There is no form"}', 404)
  await expect(tax.get1099('../status' as never)).rejects.toMatchObject({
    status: 404,
    detail: 'There is no form',
  })
  // The slash is encoded, so the value stays one path segment and cannot lead to the status
  // address.
  expect(vi.mocked(fetch).mock.calls[0]![0]).toMatch(/\/api\/tax\/1099\/\.\.%2Fstatus$/)
})

test('only a refusal for missing tax information leads to the tax profile', () => {
  const navigateTo = vi.fn()
  const show = vi.fn()
  vi.stubGlobal('NavigationUtils', { navigateTo })
  window.ToastUtils = { show } as never
  const handle = window.TaxComplianceUtils!.handleCashoutGateError
  const gate = { reason: 'tax_verification_required' }
  // A reason counts only inside a `detail` object: as bare text, or with another value, it is left
  // to the caller.
  for (const other of [undefined, {}, { detail: gate.reason }, { detail: { reason: 'closed' } }])
    expect(handle(other)).toBe(false)
  expect(navigateTo).not.toHaveBeenCalled()
  expect(handle({ detail: gate })).toBe(true)
  expect(handle({ response: { detail: { ...gate, description: 'File it first.' } } })).toBe(true)
  expect(show.mock.calls.map(([text]) => text)).toEqual([
    'Complete your W-9 to continue cashing out.',
    'File it first.',
  ])
  expect(navigateTo).toHaveBeenCalledWith('/tax-profile/', undefined)
})
