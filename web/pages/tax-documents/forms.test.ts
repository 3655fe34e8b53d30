/*
 * Tests which tax forms are kept when some years are refused, and when loading fails as a whole.
 */
import { expect, test, vi } from 'vitest'
import { loadForms } from './forms.ts'

const form = { tax_year: 2024 }
test.each([
  ['years without a form are left out', [404, form, 404], [form]],
  ['so are years that fail beside others', [500, form, 404], [form]],
  ['no forms at all', [404, 404, 404], []],
])('%s', async (_, years, expected) => {
  answer(years)
  expect(await loadForms()).toEqual(expected)
})

// One refusal other than 404 is enough to fail, provided that no year gave a form.
test('a failure is not taken for having no forms', async () => {
  answer([404, 500, 404])
  await expect(loadForms()).rejects.toEqual({ status: 500 })
})

/**
 * Answers in the order of the calls, latest year first; a number becomes a refusal with that
 * status.
 */
function answer(years: (number | object)[]) {
  const get1099 = vi.fn()
  for (const year of years)
    if (typeof year === 'number') get1099.mockRejectedValueOnce({ status: year })
    else get1099.mockResolvedValueOnce(year)
  vi.stubGlobal('TaxComplianceUtils', { get1099 })
}
