/*
 * Checks which query the filters lead to, and that a refused review can be sent again with nothing
 * lost. `queue` and `review` are shared by the tests and not reset, so the second starts with the
 * filters the first has left.
 */
import { expect, test } from 'vitest'
import { playBackend } from '../test-backend.ts'
import { loadReports, queue } from './queue.ts'
import { openReviewModal, review, submitReview } from './review.ts'

const report = { report_id: 4, reported_user_id: 9, report_type: 'Scam', status: 'pending' }

test('the filters say what is asked for', async () => {
  const { asked } = playBackend({ 'GET reports/v2': () => ({ items: [report] }) })
  await loadReports()
  // The answer names no total and no pending count: the total falls back to the number of items,
  // the count to 0.
  expect(queue).toMatchObject({ totalCount: 1, pendingCount: 0 })
  Object.assign(queue, { statusFilter: 'all', reportedIdFilter: '  ' })
  // This one call makes two requests, for page 3 and then for the last page there is.
  await loadReports(3)
  Object.assign(queue, { reportedIdFilter: ' ab ' })
  await loadReports()
  expect(asked.map(({ query }) => query)).toEqual([
    { limit: '50', offset: '0', status: 'pending' },
    { limit: '50', offset: '100' },
    // There is one page only.
    { limit: '50', offset: '0' },
    { limit: '50', offset: '0', reported_secure_id: 'ab' },
  ])
})

test('a review is sent once; refused, it stays as it was written', async () => {
  let refuse = true
  const { asked, said } = playBackend({
    'GET reports/v2': () => ({ items: [] }),
    'POST reports/4/review': () => {
      if (refuse)
        throw Object.assign(new Error('Error 409'), { status: 409, detail: 'Somebody was quicker.' })
      return {}
    },
  })
  openReviewModal(report)
  Object.assign(review, { reviewOutcome: 'actioned', reviewNote: '  ' })
  // The second call finds `reviewSubmitting` set and sends nothing.
  await Promise.all([submitReview(), submitReview()])
  expect(said).toEqual(['Somebody was quicker.'])
  expect(review).toMatchObject({ reviewModal: true, reviewOutcome: 'actioned', reviewNote: '  ' })
  refuse = false
  await submitReview()
  expect(review.reviewModal).toBe(false)
  const sent = asked.filter(({ what }) => what.startsWith('POST'))
  // One from the pair above, one from the second try. A note of spaces alone is sent as null.
  expect(sent.map(({ body }) => body)).toEqual(Array(2).fill({ outcome: 'actioned', admin_note: null }))
  // Opening starts from the defaults, even for the same report.
  openReviewModal(report)
  expect(review).toMatchObject({ reviewOutcome: 'dismissed', reviewNote: '' })
})
