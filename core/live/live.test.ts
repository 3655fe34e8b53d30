/*
 * Checks the pure helpers of live rooms with fixed inputs, mostly at the edges: missing values,
 * limits between bands, and amounts that overshoot. No case touches the network or a real clock.
 */
import { expect, it } from 'vitest'
import { elapsedSince } from './elapsed.ts'
import { formatLabel, matchesFormat } from './formats.ts'
import { goalProgress, moveGoal, readGoal } from './goal.ts'
import { shortMoney } from './money.ts'
import { trustBand } from './trust-band.ts'

it.each([
  [0, '0s'],
  [59, '59s'],
  [60, '1m'],
  [61, '1m 1s'],
  [3605, '60m 5s'],
  [-1, ''],
])('%s seconds on air read "%s"', (seconds, text) => {
  // A fixed present keeps the result independent of the clock. Minutes never roll over into hours,
  // hence "60m 5s" for 3605 seconds.
  const now = Date.parse('2027-01-01T12:00:00Z')
  expect(elapsedSince(new Date(now - seconds * 1000).toISOString(), now)).toBe(text)
})
// These starts all parse to NaN, which has to end as empty text rather than "NaNs".
it.each([undefined, null, '', 'soon'])('a start of %s shows no time', start =>
  expect(elapsedSince(start, 0)).toBe(''),
)

it('a session without a format is a solo one', () => {
  expect([matchesFormat({}, 'solo'), matchesFormat({}, 'multi'), matchesFormat({}, 'all')]).toEqual([
    true,
    false,
    true,
  ])
  const labels = [{}, { format: 'multi' }, { format: 'multi', max_guests: 2 }, { format: 'date' }] as const
  expect(labels.map(formatLabel)).toEqual(['Solo', 'Group · 3', 'Group · 2', '1:1'])
})

// 79.9 pins that a score isn't rounded up into the next band.
it.each([
  [100, 'Trusted'],
  [80, 'Trusted'],
  [79.9, 'Established'],
  [40, 'Building'],
  [20, 'New'],
  [19, 'At Risk'],
  [0, 'At Risk'],
])('a trust score of %s is %s', (score, label) => expect(trustBand(score).label).toBe(label))

it('a goal keeps its title, whatever an event leaves out', () => {
  const goal = readGoal({ goal_title: 'Encore', goal_coin_target: 40, current_coin_count: 30 })
  expect(goalProgress(goal)).toBe(75)
  // The empty title falls back to "Encore". 90 of 40 coins would be 225 percent, so the progress
  // is capped at 100.
  const reached = moveGoal(goal, {
    goal_title: '',
    goal_coin_target: 40,
    current_coin_count: 90,
    goal_reached: true,
  })
  expect([reached.goal_title, reached.goal_reached, goalProgress(reached)]).toEqual(['Encore', true, 100])
  // A target of 0 has to give 0 percent, not a division by zero.
  expect([readGoal({}), goalProgress(readGoal({}))]).toEqual([
    { goal_title: '', goal_coin_target: 0, current_coin_count: 0, goal_reached: false },
    0,
  ])
})

// Zero cents are an amount and show "$0"; only a missing amount shows nothing.
it.each([
  [500, '$5'],
  [250, '$2.50'],
  [0, '$0'],
  [undefined, ''],
])('%s cents are "%s"', (cents, text) => expect(shortMoney(cents)).toBe(text))
