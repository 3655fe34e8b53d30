/*
 * Checks that alerts and report contexts come out the same however their fields are spelled, and
 * what fills the gaps. Both readers are called directly on partial objects, so defaults such as
 * 'general', 0 and false come from the readers alone.
 */
import { expect, test } from 'vitest'
import type { MessageSafetyAlert } from '../records/chat.ts'
import { readAlert, readReportContext } from './alerts.ts'

/**
 * The cast lets a test leave out fields or spell them in a way that the type doesn't know.
 */
const read = (given: object) => readAlert(given as MessageSafetyAlert)

test('both ways of writing an alert say the same', () => {
  const plain = read({
    message_id: 5,
    title: 'Careful',
    detection_category: 'financial_request',
    sender_id: 42,
    sender_trust_signals: { tier: 'building', badges: { gov_id: true }, account_age_days: 'long' },
  })
  // The category stays 'general' although a detection category is given: neither stands in for the
  // other. 'long' is no number, so the age becomes 0.
  expect(plain).toMatchObject({
    category: 'general',
    warning: '',
    sender_trust_signals: {
      tier: 'building',
      badges: { gov_id: true, phone: false },
      account_age_days: 0,
      completed_dates: 0,
    },
    report_context: { message_id: 5, category: 'general', sender_user_id: 42, excerpt: '' },
  })
  const other = read({
    MessageId: 5,
    Title: 'Careful',
    DetectionCategory: 'financial_request',
    SenderUserId: 42,
    SenderTrustSignals: { Tier: 'building', Badges: { GovId: true }, AccountAgeDays: 'long' },
  })
  expect(other).toEqual(plain)
})

test('an alert names its message; what is known of its sender is optional', () => {
  expect([read({ title: 'x' }), readAlert(null)]).toEqual([null, null])
  expect(read({ message_id: 5, sender_trust_signals: 'none' })?.sender_trust_signals).toBeNull()
})

test('a report is about a message or a person', () => {
  expect(readReportContext({ Excerpt: 'x' }, {})).toBeNull()
  expect(readReportContext(null, { sender_user_id: 42 })).toMatchObject({
    sender_user_id: 42,
    category: 'general',
  })
  const own = { MessageId: 6, Category: 'grooming', SenderUserId: 43 }
  // What the context says itself wins: 6 and 43 replace the fallback's 5 and 42.
  expect(readReportContext(own, { message_id: 5, sender_user_id: 42 })).toEqual({
    message_id: 6,
    category: 'grooming',
    sender_user_id: 43,
    excerpt: '',
  })
})
