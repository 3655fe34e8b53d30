/*
 * Holds the state of the review dialog and sends its decision. First it looks for a newer decision
 * on the report; if there is one, the dialog shows that and nothing is sent. A success closes the
 * dialog and loads the current queue page again, while a failure leaves it open as it was filled
 * in.
 */
import { reactive } from 'vue'
import { unlessDone } from '#core/errors/unless-done.ts'
import type { AdminReport } from '#core/records/moderation.ts'
import { useToast } from '#ui/useToast.ts'
import { sayFailed } from '../frame/say.ts'
import { newerDecision, reportNow } from '../kit/newer-decision.ts'
import { sendReview } from './api.ts'
import { loadReports, queue } from './queue.ts'

export const outcomes = [
  { value: 'dismissed', label: 'Dismissed', text: 'No rule was broken.' },
  { value: 'actioned', label: 'Actioned', text: 'Something was done about it.' },
]

export const review = reactive({
  reviewModal: false,
  reviewingReport: null as AdminReport | null,
  reviewOutcome: 'dismissed',
  reviewNote: '',
  reviewSubmitting: false,
})

export const openReviewModal = (report: AdminReport) =>
  Object.assign(review, {
    reviewModal: true,
    reviewingReport: report,
    reviewOutcome: 'dismissed',
    reviewNote: '',
  })
export const closeReviewModal = () => Object.assign(review, { reviewModal: false, reviewingReport: null })

export async function submitReview() {
  // Read once, so what is typed during the waits below does not change what is sent.
  const { reviewingReport: report, reviewOutcome: outcome, reviewNote } = review
  if (!report || !outcome || review.reviewSubmitting) return
  // Set before the first wait, so a double click sends one review.
  review.reviewSubmitting = true
  try {
    const newer = await newerDecision(report)
    if (newer) {
      // The note stays: they may still think otherwise.
      review.reviewingReport = newer
      return void loadReports(queue.page)
    }
    // An `actioned` review counts as done once the report's status is `reviewed_actioned`.
    await unlessDone(
      () => sendReview(report.report_id, { outcome, admin_note: reviewNote.trim() || null }),
      async () => (await reportNow(report))?.status === `reviewed_${outcome}`,
    )
    useToast().show('Report reviewed successfully', 'success')
    // Another report may be open by now.
    if (review.reviewingReport === report) closeReviewModal()
    void loadReports(queue.page)
  } catch (error) {
    sayFailed(error, 'Failed to submit review')
  } finally {
    // Also runs after the early return above, so the dialog can be submitted again.
    review.reviewSubmitting = false
  }
}
