/*
 * Drives the tax screens and the cashout gate through stubbed globals: `ToastUtils` collects the
 * messages in `said`, and `ApiUtils.get` answers for the backend. The W-9 tests hand the form a
 * `submit` of their own, so they decide when and how a submission ends. The last test calls the
 * gate handler directly and watches the router.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { router } from '../boot/router.ts'
import TaxDocumentsView from './TaxDocumentsView.vue'
import { useTaxCompliance } from './useTaxCompliance.ts'
import W9Form from './W9Form.vue'

const said: string[] = []
const get = vi.fn()
// `said` is emptied in place, because the stub and the tests share this one array.
beforeEach(() => {
  said.length = 0
  vi.stubGlobal('ToastUtils', { show: (text: string) => said.push(text) })
  vi.stubGlobal('ApiUtils', { get: get.mockReset() })
})

/**
 * Fills in what the form needs except the kind of tax number, which each test chooses itself. The
 * blanks around the texts show later whether they were trimmed.
 */
async function filledForm(submit: (form: object) => Promise<unknown>) {
  const form = mount(W9Form, { props: { submit } })
  const write = (id: string, text: string) => form.find(`#tax-${id}`).setValue(text)
  for (const id of ['first-name', 'last-name', 'address1', 'city', 'zip']) await write(id, ` ${id} `)
  await write('state', 'ny')
  await write('id', '123-45-6789 ')
  await form.find('[type=checkbox]').setValue(true)
  const value = (id: string) => (form.find(`#tax-${id}`).element as HTMLInputElement).value
  return { form, write, value, send: () => form.trigger('submit') }
}

it('sends a W-9 once, as typed, and keeps nothing secret on the screen', async () => {
  // Holds the promise's `resolve`, so that the submission stays open until the test calls `taken`.
  let taken = (_: object) => {}
  const submit = vi.fn(() => new Promise(resolve => (taken = resolve)))
  const { form, write, value, send } = await filledForm(submit)
  await send()
  expect(submit).not.toHaveBeenCalled()
  expect(said.splice(0)).toEqual([expect.stringMatching(/^Choose whether/)])

  await write('id-type', 'ein')
  expect(form.text()).toContain('Employer Identification Number (EIN)')
  // The first submission is still open when the second `send` comes, so one call must be all there
  // is.
  await send()
  await send()
  expect(submit.mock.calls).toEqual([
    [
      {
        legal_first_name: 'first-name',
        legal_last_name: 'last-name',
        tax_id_type: 'ein',
        tax_id: '123-45-6789',
        address_line1: 'address1',
        address_line2: '',
        city: 'city',
        state: 'ny',
        zip_code: 'zip',
        is_us_person: true,
        certify: true,
      },
    ],
  ])
  taken({})
  await flushPromises()
  expect(said).toEqual(['W-9 submitted for verification'])
  // Success empties the tax number and the certification, while the city stays, still with its
  // blanks, hence the `trim`.
  expect([value('id'), value('city').trim()]).toEqual(['', 'city'])
  expect((form.find('[type=checkbox]').element as HTMLInputElement).checked).toBe(false)
})

// A text of 100 characters is still shown; one of 101, or a detail that is an object, gives way to
// the general message.
it.each([
  ['x'.repeat(100), 'x'.repeat(100)],
  ['x'.repeat(101), 'W-9 submission failed'],
  [{ reason: 'closed' }, 'W-9 submission failed'],
])('says why a W-9 was refused, where that is short, and keeps what was typed', async (detail, text) => {
  const { write, value, send } = await filledForm(() => Promise.reject({ detail }))
  await write('id-type', 'ssn')
  await send()
  await flushPromises()
  expect(said).toEqual([text])
  expect(value('id')).toBe('123-45-6789 ')
})

it('lists the forms of the three years before this one, as far as there are any', async () => {
  // Only `Date` is faked, since `flushPromises` needs working timers. With the year 2026, the
  // screen asks for 2025, 2024 and 2023.
  vi.useFakeTimers({ now: new Date(2026, 0, 1), toFake: ['Date'] })
  get.mockImplementation(async (path: string) => {
    if (path.endsWith('2025')) throw { status: 404 }
    return { tax_year: Number(path.slice(-4)), total_earnings_formatted: '$5.00', status: 'issued' }
  })
  const screen = mount(TaxDocumentsView, { global: { plugins: [router] } })
  await flushPromises()
  vi.useRealTimers()
  expect(screen.findAll('li').map(row => row.text())).toEqual([
    expect.stringMatching(/^2024 1099-NEC.*\$5\.00 · issued.*Not issued$/),
    expect.stringMatching(/^2023/),
  ])
})

it('leads to the tax profile only where money waits for it', () => {
  const push = vi.spyOn(router, 'push').mockResolvedValue(undefined)
  const { handleCashoutGateError } = useTaxCompliance()
  const reason = 'tax_verification_required'
  // The reason counts only inside a `detail` object: the same word as a plain text `detail` leads
  // nowhere.
  for (const error of [undefined, {}, { detail: reason }, { detail: { reason: 'closed' } }])
    expect(handleCashoutGateError(error)).toBe(false)
  expect(push).not.toHaveBeenCalled()
  expect(handleCashoutGateError({ detail: { reason } })).toBe(true)
  expect(push).toHaveBeenCalledWith('/tax-profile')
})
