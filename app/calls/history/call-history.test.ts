/*
 * Checks the words and tones of call outcomes and the grouping of calls by day. The present is
 * fixed, and times are built from local hours, so the expected days don't depend on the time zone
 * of the machine.
 */
import { expect, test } from 'vitest'
import type { CallHistoryEntry } from '#core/records/calls.ts'
import { callDays, outcomeOf, toneOf } from './call-history.ts'

// A Tuesday, by the clock of whoever runs this.
const now = new Date(2027, 0, 12, 15, 0).getTime()

const call = (status: string, call_direction: 'incoming' | 'outgoing' = 'outgoing', created_at?: string) =>
  ({ status, call_direction, created_at }) as CallHistoryEntry

// The last row names a property that every object inherits: it has to come back as plain text, not
// as a function found on the table's prototype.
test.each([
  ['missed', 'incoming', 'Missed', 'missed'],
  ['missed', 'outgoing', 'No answer', 'missed'],
  ['timeout', 'outgoing', 'No answer', 'failed'],
  ['rejected', 'incoming', 'Declined', 'declined'],
  ['completed', 'incoming', 'Answered', 'plain'],
  ['toString', 'outgoing', 'toString', 'plain'],
] as const)('a call that was %s, %s, reads "%s"', (status, way, label, tone) => {
  expect([outcomeOf(call(status, way)), toneOf(call(status, way))]).toEqual([label, tone])
})

test('calls stand under their days, also when two days interleave, or a time forgets to say that it is UTC', () => {
  const at = (day: number, hour: number, minute = 0) => new Date(2027, 0, day, hour, minute).toISOString()
  // The call without a time counts as today, hence 'Today 2'. The last time lacks its Z and must
  // still be read as UTC.
  const times = [undefined, at(12, 0), at(11, 23, 59), at(12, 1), at(11, 0), at(10, 23, 59).replace('Z', '')]
  const days = callDays(
    times.map(time => call('missed', 'incoming', time)),
    now,
  )
  expect(days.map(({ day, calls }) => `${day} ${calls.length}`)).toEqual([
    'Today 2',
    'Yesterday 1',
    'Today 1',
    'Yesterday 1',
    'Sunday, Jan 10 1',
  ])
})
