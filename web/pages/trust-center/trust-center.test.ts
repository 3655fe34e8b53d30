/*
 * Checks the trust center's rules on small hand-made replies: how points and penalties are shown,
 * which steps are named and in what order, and where a step leads. The browser's globals are
 * stubbed where steps are looked up or followed, so navigation is only recorded.
 */
import { expect, test, vi } from 'vitest'
import { readScore } from '#core/trust/own-score.ts'
import { behaviorMetrics } from './metrics.ts'
import { followStep, improvementSteps, nextSteps } from './next-steps.ts'
import { earnedVerificationPts, goToVerify, verificationItems } from './verification.ts'

test('a penalty shows only when there is one', () => {
  const rows = behaviorMetrics(readScore({ details: { behavior: { response_pts: 4, noshow_penalty: 3 } } }))
  expect(rows).toHaveLength(4)
  expect(rows[0]).toMatchObject({ value: 4, display: '4 / 5' })
  // The penalty comes in as 3 and is counted as -3. Its display uses the real minus sign, U+2212,
  // not a hyphen, and there is no maximum to set it against.
  expect(rows[3]).toMatchObject({ label: 'No-Show Penalty', value: -3, max: null, display: '\u22123' })
})

test('what brings most stands first, equal gains in the order of the parts', () => {
  const details = {
    verification: { total: 25 },
    community: { total: 18 },
    behavior: { total: 20 },
    maturity: { total: 15 },
  }
  // A maximum of 0 doesn't drop verification from the steps: it still comes second.
  const keys = improvementSteps(readScore({ details, score_breakdown_max: { verification: 0 } })).map(
    ({ key }) => key,
  )
  expect(keys).toEqual(['community', 'verification', 'spotlight'])
})

test('an e-mail address is never under review, and no points are points, too', () => {
  const entry = { completed: false, pending: true, rejection_reason: 'Too dark' }
  const status = { verifications: { email: entry, gov_id: entry } } as never
  // The items come in the fixed order email, phone, liveness, gov_id. Email and gov_id share the
  // same entry, yet only gov_id keeps its pending mark and reason; the two without an entry read
  // as not pending.
  expect(verificationItems(status).map(item => [item.pending, item.rejectionReason])).toEqual([
    [false, null],
    [false, null],
    [false, null],
    [true, 'Too dark'],
  ])
  const own = readScore({ details: { verification: { total: 20 } } })
  // Zero earned points are an answer and must stay; only an absent number falls back to the 20 of
  // the score.
  expect(earnedVerificationPts({ earned_verification_points: 0 }, own)).toBe(0)
  expect(earnedVerificationPts({}, own)).toBe(20)
})

test('each missing step is named once, and leads to the page where it is done', () => {
  const step = (key: string, action: string) => ({ key, action, label: key })
  const missing: Record<string, unknown[]> = {
    like: [step('email', 'verify-email'), step('photo', 'profile')],
    message: [step('photo', 'profile'), step('face', 'liveness')],
  }
  const navigateTo = vi.fn()
  vi.stubGlobal('FeatureGates', { missingFor: (feature: string) => missing[feature] ?? [] })
  vi.stubGlobal('NavigationUtils', { navigateTo })
  const steps = nextSteps()
  // `photo` is missing for both features but is listed once, at the place where it first came up.
  expect(steps.map(({ key }) => key)).toEqual(['email', 'photo', 'face'])

  const stay = vi.fn()
  followStep(steps[2]!, stay)
  expect(navigateTo).toHaveBeenCalledWith('anti-deepfake-liveness-check', { from: 'trust-center' })
  // A step that is done on this very page calls `stay` instead of navigating. Being called once
  // also shows that the step before didn't call it.
  followStep(step('score', 'trust-center'), stay)
  expect(stay).toHaveBeenCalledOnce()
})

test('a number is never bound to a sign-up that was left', () => {
  const navigateTo = vi.fn()
  vi.stubGlobal('NavigationUtils', { navigateTo })
  sessionStorage.setItem('draftToken', 'left')
  goToVerify('phone-binding-verification')
  // The token has to go, but the navigation must still take place.
  expect(sessionStorage.getItem('draftToken')).toBeNull()
  expect(navigateTo).toHaveBeenCalledOnce()
})
