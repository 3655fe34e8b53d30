/*
 * Plays the backend to check how messages are kept, how verdicts are counted and where the
 * confidence levels begin. The module's `state` is shared and not reset between tests; they get
 * along because they use different fields of it.
 */
import { expect, test } from 'vitest'
import { playBackend } from '../test-backend.ts'
import { confClass, fpRateLabel, loadFlags, loadStats, reviewFlag, state, toggleExpand } from './flags.ts'

const flag = { flag_id: 3, category: 'threats', source: 'llm', confidence: 0.7 }

test('a flag’s message is read once, and again only after a failure', async () => {
  let fail = true
  const { asked } = playBackend({
    'GET moderation-flags/3/message': () => (fail ? Promise.reject(new Error()) : { content: '<b>hi</b>' }),
  })
  const open = async () => {
    toggleExpand(3)
    // Lets the request settle before the flag is closed again.
    await new Promise(done => setTimeout(done))
    toggleExpand(3)
  }
  await open()
  expect(state.messageCache[3]!.error).toBe('Failed to load')
  fail = false
  await open()
  await open()
  // Three openings make two requests: the first failed, the second was kept, the third was served
  // from what was kept.
  expect(asked).toHaveLength(2)
  expect(state.messageCache[3]).toMatchObject({ content: '<b>hi</b>', sent_at: null, error: null })
  expect(state.expandedFlagId).toBeNull()
})

test('a verdict counts once, however often it is changed', async () => {
  const { said } = playBackend({
    'GET stats/moderation': () => ({ false_positive_rate: 0.0734, unreviewed_count: 2 }),
    'GET moderation-flags': () => ({ flags: [{ ...flag }], total_count: 1 }),
    'PATCH moderation-flags/3': () => ({}),
  })
  await Promise.all([loadStats(), loadFlags()])
  expect(fpRateLabel.value).toBe('7.3%')
  await reviewFlag(3, 'confirmed')
  await reviewFlag(3, 'false_positive')
  expect(said).toEqual(['Flag confirmed', 'Marked as false positive'])
  // The first verdict takes the count from 2 to 1. The second finds the flag already reviewed and
  // leaves it.
  expect(state.modStats!.unreviewed_count).toBe(1)
  expect(state.flags[0]).toMatchObject({ reviewed_by_admin: true, review_outcome: 'false_positive' })
})

test('a confidence has three levels', () => {
  // Each limit belongs to the level above it: 0.85 is already high, 0.65 already medium.
  expect([0.85, 0.849, 0.65, 0.649].map(confClass)).toEqual(['high', 'medium', 'medium', 'low'])
})
