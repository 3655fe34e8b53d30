/*
 * Runs the tax page's list, figures, acceptance and export against a played backend, without
 * mounting a component. The module's `state` is not reset between tests, so each one loads or sets
 * what it looks at.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { AdminTaxProfile } from '#core/records/tax.ts'
import { stepUp } from '../frame/step-up.ts'
import { playBackend } from '../test-backend.ts'
import { exportCsv, form1099 } from './export.ts'
import {
  formatCents,
  kpiActionNeeded,
  kpiPending,
  kpiTotalEarnings,
  kpiVerified,
  loadProfiles,
  markVerified,
  state,
  taxIdLabel,
  yearOptions,
} from './profiles.ts'

const profile = (user_id: number, verification_status: string, more?: Partial<AdminTaxProfile>) => ({
  user_id,
  verification_status,
  ...more,
})
beforeEach(() => {
  // Gives the step-up its session token beforehand, as no test here plays that exchange.
  stepUp.mfaSessionToken = 'proof'
})

test('figures follow the list, also after a reply without a word', async () => {
  const year = new Date().getFullYear()
  const { asked, said } = playBackend({
    'GET tax/profiles': () => [
      profile(1, 'pending', { annual_earnings_cents: 5 }),
      profile(2, 'failed', { annual_earnings_cents: 123_456 }),
      profile(3, 'verified'),
    ],
    'POST tax/profiles/1/mark-verified': () => new Response(null, { status: 204 }),
  })
  await loadProfiles()
  const figures = () => [kpiVerified, kpiPending, kpiActionNeeded, kpiTotalEarnings].map(({ value }) => value)
  // Verified 1, pending 1, and 2 needing action (pending and failed). The missing earnings of the
  // third count as 0: 5 + 123,456 = 123,461.
  expect(figures()).toEqual([1, 1, 2, 123_461])
  // Agrees only if the question names the person by number, which is the fallback for a missing
  // nickname.
  vi.stubGlobal('confirm', (question: string) => question.includes('No. 1 '))
  await markVerified(state.profiles[0]!)
  // The row changed from pending to verified, so action needed falls to the failed one, and the
  // earnings stay.
  expect(figures()).toEqual([2, 0, 1, 123_461])
  expect(said).toEqual(['Profile marked as verified'])
  // With an empty status filter, the year is the only parameter.
  expect(asked[0]!.query).toEqual({ year: String(year) })
  expect(yearOptions).toEqual([year, year - 1, year - 2, year - 3])
})

test('a list that can’t be read is not an empty one', async () => {
  const { said } = playBackend({ 'GET tax/profiles': () => Promise.reject(new Error('x'.repeat(101))) })
  await loadProfiles()
  // The message of 101 letters is not shown; the fallback takes its place.
  expect([state.failed, state.profiles, said]).toEqual([true, [], ['Failed to load tax profiles']])
})

test('amounts and numbers as they are written', () => {
  expect([undefined, 0, 5, 123_456].map(formatCents)).toEqual(['$0.00', '$0.00', '$0.05', '$1,234.56'])
  const labels = [{ tax_id_type: 'ssn', tax_id_last4: '1234' }, { tax_id_type: 'ein' }, { tax_id_last4: '1' }]
  expect(labels.map(more => taxIdLabel(profile(1, '', more)))).toEqual([
    'SSN ••••1234',
    'EIN ••••????',
    ' ••••1',
  ])
})

test.each([
  [200, '1099 CSV exported', 'tax-1099-2024.csv'],
  [500, 'Export failed', undefined],
  [0, 'Export failed', undefined],
])('an export answered with %i', async (status, text, name) => {
  const { said } = playBackend({
    'GET tax/export/2024': () => (status ? new Response('a,b', { status }) : Promise.reject(new TypeError())),
  })
  let saved: string | undefined
  // Stands in for the download. It has to be a `function`, since `this` is the link whose file
  // name is recorded.
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    saved = this.download
  })
  form1099.exportYear = 2024
  await exportCsv()
  // `exporting` is false after failures too, so another try is possible.
  expect([said, saved, form1099.exporting]).toEqual([[text], name, false])
})
