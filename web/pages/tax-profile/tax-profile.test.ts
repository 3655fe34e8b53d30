/*
 * Tests the tax profile with stubbed globals: what the page says when the status can't be read,
 * and what submitting does to the form.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import TaxProfilePage from './TaxProfilePage.vue'
import { form, lookOf, ownStatus, submit } from './tax-profile.ts'

test('nobody is told to begin whose status can’t be read', async () => {
  // Any truthy result counts as signed in, so the start goes on to read the status.
  vi.stubGlobal('ProfileCache', { ensureAuthenticated: async () => ({}) })
  vi.stubGlobal('TaxComplianceUtils', { getTaxStatus: () => Promise.reject(new Error('No answer')) })
  const page = mount(TaxProfilePage)
  await flushPromises()
  expect(page.text()).toContain("It can't be read right now.")
  expect(page.text()).not.toMatch(/not started/i)
})

test('a W-9 goes out once; the taxpayer number stays only while it is refused', async () => {
  const toasts: string[] = []
  // Refuses the first submission and accepts those after it.
  const submitW9 = vi.fn().mockRejectedValueOnce({ detail: 'Nine digits, please.' }).mockResolvedValue({})
  vi.stubGlobal('ToastUtils', { show: (text: string) => toasts.push(text) })
  vi.stubGlobal('TaxComplianceUtils', {
    submitW9,
    getTaxStatus: async () => ({ tax_profile_status: 'pending' }),
  })
  Object.assign(form, { city: 'Reno', tax_id: '12', certify: true })
  // The second call returns at once because the first is still saving. That one is refused, so the
  // number stays to be corrected.
  await Promise.all([submit(), submit()])
  expect([submitW9.mock.calls.length, form.tax_id]).toEqual([1, '12'])
  await submit()
  // Once accepted, only the number and the certification are cleared.
  expect(form).toMatchObject({ city: 'Reno', tax_id: '', certify: false })
  expect(toasts).toEqual(['Nine digits, please.', 'W-9 submitted for verification'])
  expect(lookOf(ownStatus.value.value!.tax_profile_status!).text).toMatch(
    /Cashouts stay blocked until approval/,
  )
})
