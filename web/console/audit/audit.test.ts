/*
 * Tests what the audit log asks the backend for, what stays after a failure, and how entries are
 * put into words, odd ones included.
 */
import { expect, test } from 'vitest'
import { playBackend } from '../test-backend.ts'
import { loadLog, log } from './log.ts'
import { actionLabel, formatDetails, formatTimestamp } from './words.ts'

test('the filters say what is asked for; days are whole ones', async () => {
  const { asked } = playBackend({ 'GET audit-log': () => ({ entries: [{ entry_id: 1 }], total_count: 1 }) })
  await loadLog()
  Object.assign(log, {
    filterAction: 'ban_user',
    filterDateFrom: '2027-01-02',
    filterDateTo: '2027-01-02',
  })
  await loadLog()
  expect(asked.map(({ query }) => query)).toEqual([
    { page: '1', page_size: '50' },
    {
      page: '1',
      page_size: '50',
      action: 'ban_user',
      date_from: '2027-01-02T00:00:00.000Z',
      date_to: '2027-01-02T23:59:59.999Z',
    },
  ])
  // The failed load leaves the old entries in place, though `page` has already moved to 2.
  const { said } = playBackend({ 'GET audit-log': () => Promise.reject(new Error()) })
  await loadLog(2)
  expect(log).toMatchObject({ entries: [{ entry_id: 1 }], page: 2, failed: true })
  expect(said).toEqual(['Failed to load audit log'])
})

// A duration of 0 counts as none, so those details fall back to JSON. In the last row, six
// characters of JSON and 114 of the text make up the limit of 120.
test.each([
  [null, ''],
  [{}, '{}'],
  [{ duration_hours: 0 }, '{"duration_hours":0}'],
  [{ category: 'Scam', duration_hours: 72, reason: 'Spam' }, 'Reason: Spam · Duration: 72h · Category: Scam'],
  [{ x: 'y'.repeat(200) }, `{"x":"${'y'.repeat(114)}`],
])('details %o read "%s"', (details, line) => {
  expect(formatDetails(details)).toBe(line)
})

// `constructor` is a name that plain objects inherit, so a careless lookup would find a function
// instead of a label.
test('unknown actions and missing times bear being shown', () => {
  expect(['login', 'made__up', 'constructor', null].map(actionLabel)).toEqual([
    'logged in',
    'made  up',
    'constructor',
    'performed action',
  ])
  expect([null, 'soon'].map(formatTimestamp)).toEqual(['', ''])
})
