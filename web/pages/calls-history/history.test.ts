/*
 * Checks how the call history is grouped, filtered, selected and worded, and when it starts. Calls
 * are put straight into `history`, so the grouping runs without a request, and `state` is shared
 * by the module and therefore reset before each test.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { CallHistoryEntry } from '#core/records/calls.ts'
import { filteredGroupedCalls, history, labelOf, resetState, selectCall, start, state } from './history.ts'
import { directionClass, directionTitle, formatDuration, initials, statusLabel } from './words.ts'

const callOf = (id: number, more: Partial<CallHistoryEntry> = {}): CallHistoryEntry => ({
  id,
  caller_id: 1,
  callee_id: 2,
  call_direction: 'incoming',
  status: 'completed',
  ...more,
})

beforeEach(() => {
  // Noon on March 4, 2026, as months count from 0. The clock is fixed before the state is reset.
  vi.useFakeTimers({ now: new Date(2026, 2, 4, 12) })
  resetState()
})
afterEach(() => void vi.useRealTimers())

it('groups calls by the days of whoever reads', () => {
  // Takes local date parts and writes them in UTC, so the expected days hold in whatever zone the
  // tests run.
  const at = (...date: [number, number, number, number, number]) => new Date(...date).toISOString()
  // Without a zone mark, a time is UTC, too.
  const late = at(2026, 2, 3, 23, 30).replace('Z', '')
  // The calls stand out of day order on purpose: the groups must come out as March 4, 3 and 2.
  const calls = [
    callOf(1, { created_at: late, call_type: 'video' }),
    callOf(2, { created_at: at(2026, 2, 4, 0, 30) }),
    callOf(3, { created_at: at(2026, 2, 2, 9, 0), status: 'rejected' }),
  ]
  history.become(calls)
  const shown = () =>
    filteredGroupedCalls.value.map(
      ({ day, calls }) => `${labelOf(day, '2026-03-04')}: ${calls.map(({ id }) => id)}`,
    )
  expect(shown()).toEqual(['Today: 2', 'Yesterday: 1', 'Monday, Mar 2: 3'])
  // Only call 3 is left: it is incoming and rejected, which counts as missed. The others are
  // completed by default.
  state.activeFilter = 'missed'
  expect(shown()).toEqual(['Monday, Mar 2: 3'])
  state.activeFilter = 'video'
  expect(shown()).toEqual(['Yesterday: 1'])
  selectCall(calls[0]!)
  // A copy with the same id clears the selection, so calls are compared by id and not by object.
  selectCall({ ...calls[0]! })
  expect(state.selectedCall).toBeNull()
})

it.each([
  ['incoming', 'rejected', 'dir-missed', 'Missed incoming call', 'Declined'],
  ['outgoing', 'missed', 'dir-missed', 'Outgoing call', 'Missed'],
  ['outgoing', 'timeout', 'dir-outgoing', 'Outgoing call', 'No answer'],
  ['incoming', 'completed', 'dir-incoming', 'Incoming call', 'Answered'],
  ['outgoing', 'constructor', 'dir-outgoing', 'Outgoing call', 'Unavailable'],
] as const)('tells of an %s call that was %s', (call_direction, status, ...told) => {
  const call = callOf(1, { call_direction, status })
  expect([directionClass(call), directionTitle(call), statusLabel(call)]).toEqual(told)
})

it('writes durations and initials', () => {
  expect([undefined, 0, 59, 60, 125].map(formatDuration)).toEqual(['', '', '59s', '1m', '2m 5s'])
  // Only the first and the last word count, so "Maria" and "von" give no letter.
  expect(['Anna Maria von Berg', 'ben', ' ', undefined].map(initials)).toEqual(['AB', 'B', '?', '?'])
})

it.each([
  [false, true],
  [true, false],
])(
  'asks also where the profile cannot be read, but not on the way to the sign-in: %s',
  async (_redirecting, asks) => {
    // The profile is null in both cases; only `_redirecting` decides whether `start` gets as far
    // as setting `isReady`.
    vi.stubGlobal('ProfileCache', { ensureAuthenticated: async () => null, _redirecting })
    await start()
    expect(state.isReady).toBe(asks)
  },
)
