/*
 * Checks the tiers at the edges of their bands, and the fallback for unknown values.
 */
import { expect, test } from 'vitest'
import { tierOf, tierOfScore } from './tiers.ts'

test('a score belongs to the tier whose band holds it', () => {
  const bands = {
    100: 'trusted',
    80: 'trusted',
    79: 'established',
    59.9: 'building',
    20: 'new',
    19: 'at_risk',
  }
  for (const [score, tier] of Object.entries(bands)) expect(tierOfScore(Number(score))).toBe(tier)
})

// Every plain object inherits 'toString', so only a check for own keys refuses it.
test('what is no tier counts as new', () => {
  for (const value of [undefined, null, 'gold', 'toString', 3]) expect(tierOf(value)).toBe('new')
  expect(tierOf('at_risk')).toBe('at_risk')
})
