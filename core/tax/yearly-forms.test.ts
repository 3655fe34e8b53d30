/*
 * Checks how the answers for three years become one list, and when a refusal is thrown instead.
 */
import { expect, test, vi } from 'vitest'
import { yearlyForms } from './yearly-forms.ts'

const form = { tax_year: 2024 }
test.each([
  ['years without a form are left out', [404, form, 404], [form]],
  ['so are years that fail beside others', [500, form, 404], [form]],
  ['no forms at all', [404, 404, 404], []],
])('%s', async (_, years, expected) => {
  expect(await yearlyForms(answering(years))).toEqual(expected)
})

test('a failure is not taken for having no forms', async () => {
  await expect(yearlyForms(answering([404, 500, 404]))).rejects.toEqual({ status: 500 })
})

function answering(years: (number | object)[]) {
  const read = vi.fn()
  // Answers queue up in the order of the calls, latest year first: [404, form, 404] gives the form
  // to the year before last.
  for (const year of years)
    if (typeof year === 'number') read.mockRejectedValueOnce({ status: year })
    else read.mockResolvedValueOnce(year)
  return read
}
