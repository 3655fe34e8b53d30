/*
 * Follows a backend reply through the trust center's plain functions, without a screen:
 * `readScore` brings it into one form, from which the cards, the improvements and the progress are
 * worked out. The steps take a path of their own, from `newSteps` through `addBadges` and
 * `readStatus` to the marks, the next check and the advice. The tables hold the edge cases, so a
 * changed rule shows up as a single row.
 */
import { expect, test } from 'vitest'
import { pointsBetween, progressOf, readScore } from '#core/trust/own-score.ts'
import { categoriesOf, improvementsOf, isBeginner } from './breakdown.ts'
import { addBadges, newSteps, readStatus } from './record.ts'
import { adviceFor, markOf, nextCheck } from './steps.ts'

/**
 * Gives the marks in a fixed order: email, phone, liveness, government ID.
 */
const marks = (steps: ReturnType<typeof newSteps>) =>
  (['email', 'phone', 'liveness', 'gov_id'] as const).map(key => markOf(steps, key))

test('an older backend says the same in other words', () => {
  // There is a ghost penalty but no no-show penalty, so just one penalty row may follow the three
  // regular ones.
  const details = { behavior: { total: 7, response_pts: 5, ghost_penalty: 3 } }
  const newer = readScore({ score: 45, tier: 'building', details })
  expect(readScore({ reputation_score: 45, trust_tier: 'building', trust_score_details: details })).toEqual(
    newer,
  )
  expect(newer).toMatchObject({ score: 45, average: 52, most: { verification: 35, spotlight: 10 } })
  // A reply without a tier counts as `new`.
  expect(readScore({ reputation_score: 3 }).tier).toBe('new')

  const behavior = categoriesOf(newer.details)[2]!
  expect(behavior.items.map(({ label, value, max }) => [label, value, max])).toEqual([
    ['Response Rate', 5, 5],
    ['Block History', 0, 5],
    ['Report History', 0, 5],
    ['Ghost Penalty', -3, null],
  ])
})

// Only the first row begins: the others have a penalty, a point or another tier.
test.each([
  [0, 'at_risk', {}, true],
  [0, 'at_risk', { noshow_penalty: 2 }, false],
  [1, 'at_risk', {}, false],
  [0, 'new', {}, false],
])('score %i, tier %s, penalties %o: begins %s', (score, tier, behavior, begins) => {
  const own = readScore({ score, tier, details: { behavior } })
  expect(isBeginner(own, categoriesOf(own.details))).toBe(begins)
})

test('the status has the last word on what is verified', () => {
  // The phone is the only step neither verified nor pending, which makes it the active one.
  const badged = addBadges(newSteps(), { email: true, liveness: true, gov_id_pending: true })
  expect(marks(badged)).toEqual(['completed', 'active', 'completed', 'pending'])

  // The nested form. Liveness is under review and gets passed over, so the refused ID becomes the
  // active step.
  const refused = readStatus(badged, {
    verifications: {
      email: { completed: true },
      phone: { completed: true },
      liveness: { completed: false, pending: true },
      gov_id: { completed: false, rejection_reason: 'Too dark' },
    },
  })
  expect(marks(refused)).toEqual(['completed', 'completed', 'pending', 'active'])

  // The flat form. It doesn't mention phone and liveness, which therefore lose what they had. The
  // ID is both verified and pending, where verified wins, and its earlier rejection reason is
  // kept.
  const older = readStatus(refused, { email_verified: true, gov_id_verified: true, gov_id_pending: true })
  expect(marks(older)).toEqual(['completed', 'active', 'not_started', 'completed'])
  expect(older.gov_id).toEqual({ verified: true, pending: false, rejectionReason: 'Too dark' })
})

test('leads to the check that comes next', () => {
  const phone = '/verify/phone-binding?from=trust-center'
  const having = (status: object) => readStatus(newSteps(), status)
  // Each row has a status, the screen of `nextCheck` and the button of `adviceFor`. With liveness
  // pending the two differ: the first goes on to the ID, the second still speaks of liveness. Once
  // nothing is open, the screen is the phone's and there is no button.
  const cases: [object, string, string | undefined][] = [
    [{}, phone, 'Verify Phone'],
    [{ phone_verified: true }, '/liveness', 'Complete Liveness Check'],
    [{ phone_verified: true, liveness_pending: true }, '/verify-id', 'Complete Liveness Check'],
    [{ phone_verified: true, liveness_verified: true }, '/verify-id', 'Upload Government ID'],
    [{ phone_verified: true, liveness_verified: true, gov_id_pending: true }, phone, undefined],
  ]
  for (const [status, screen, button] of cases) {
    expect(nextCheck(having(status))).toBe(screen)
    expect(adviceFor(5, having(status)).button?.label).toBe(button)
  }
  // At a score of 0 with no verified email the text is the general one, while the button still
  // fits the step.
  const first = adviceFor(0, having({ phone_verified: true }))
  expect([first.text.slice(0, 19), first.button?.label]).toEqual([
    'Everyone starts at ',
    'Complete Liveness Check',
  ])
})

// 25 fits a tier that begins at 60: 5 of the 20 points up to 80. A score below the tier's start
// gives 0, a missing threshold 100, and an unknown tier counts from 0, so 30 of 40 is 75.
test.each([
  [{ score: 65, tier: 'established', next_tier: 'trusted', next_tier_threshold: 80 }, 25],
  [{ score: 10, tier: 'established', next_tier: 'trusted', next_tier_threshold: 80 }, 0],
  [{ score: 65, tier: 'established', next_tier: 'trusted' }, 100],
  [{ score: 30, tier: 'somewhere', next_tier: 'building', next_tier_threshold: 40 }, 75],
])('progress of %o is %i %%', (reply, percent) => expect(progressOf(readScore(reply))).toBe(percent))

test('the biggest gain comes first, and what is full is left out', () => {
  // The other three parts are full, so only community and spotlight can gain.
  const gains = (community: number, spotlight: number) =>
    improvementsOf(
      readScore({
        details: {
          verification: { total: 35 },
          community: { total: community },
          behavior: { total: 20 },
          maturity: { total: 15 },
          spotlight: { total: spotlight },
        },
      }),
    ).map(({ key, gain }) => [key, gain])
  expect(gains(0, 0)).toEqual([
    ['community', 30],
    ['spotlight', 10],
  ])
  expect(gains(20, 0).map(([key]) => key)).toEqual(['community', 'spotlight'])
  // Plain subtraction gives 2.6999999999999993 for 30 - 27.3, so this holds only with rounding.
  expect(gains(27.3, 10)).toEqual([['community', 2.7]])
  expect(pointsBetween(52.3, 84)).toBe(31.7)
})
