import { expect, test, vi } from 'vitest'
import { form, lookOf, page, submit } from './tax-profile.ts'

test('a W-9 goes out once; the taxpayer number stays only while it is refused', async () => {
  const toasts: string[] = []
  const submitW9 = vi.fn().mockRejectedValueOnce({ detail: 'Nine digits, please.' }).mockResolvedValue({})
  vi.stubGlobal('ToastUtils', { show: (text: string) => toasts.push(text) })
  vi.stubGlobal('TaxComplianceUtils', {
    submitW9,
    getTaxStatus: async () => ({ tax_profile_status: 'pending' }),
  })
  Object.assign(form, { city: 'Reno', tax_id: '12', certify: true })
  await Promise.all([submit(), submit()])
  expect([submitW9.mock.calls.length, form.tax_id]).toEqual([1, '12'])
  await submit()
  expect(form).toMatchObject({ city: 'Reno', tax_id: '', certify: false })
  expect(toasts).toEqual(['Nine digits, please.', 'W-9 submitted for verification'])
  expect(lookOf(page.status!.tax_profile_status!).text).toMatch(/Cashouts stay blocked until approval/)
})
