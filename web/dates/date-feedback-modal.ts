/*
 * Puts the form for rating a date on `window.DateFeedbackModal`. `feedbackModal` builds it from
 * the texts and field names given here and hands the filled-in feedback to `send`, which checks
 * the status before it reports a failure.
 */
import { type DateId, fetchFeedbackStatus, sendFeedback } from '#core/dates/api.ts'
import type { DateFeedbackOptions } from '#core/globals/modals.ts'
import { stacking } from '#core/look/stacking.ts'
import type { DateFeedback } from '#core/records/feedback.ts'
import { feedbackModal } from '../feedback/feedback-modal.ts'
import { element } from '../frame/dom.ts'

/** A lost answer or a refusal doesn't tell whether it was done, now or by an earlier try. */
async function send(id: DateId, feedback: DateFeedback) {
  try {
    await sendFeedback(id, feedback)
  } catch (error) {
    // If the feedback turns out to be there, the error is dropped and the sending counts as done.
    // If the status can't be read either, the first error is thrown, not the second.
    if (!(await fetchFeedbackStatus(id).catch(() => null))?.submitted) throw error
  }
}

window.DateFeedbackModal = feedbackModal<DateFeedbackOptions, DateFeedback>({
  id: 'date-feedback-overlay',
  order: stacking.MODAL,
  title: 'Rate Your Date',
  // The nickname is an element of its own, and empty if there is none.
  about: ({ otherUserNickname }) => [
    'How was your date with ',
    element('em', '', otherUserNickname ?? ''),
    '?',
  ],
  questions: [
    ['Were they respectful?', 'was_respectful', true],
    ['Were they on time?', 'was_on_time', true],
    ['Did they match their photos?', 'matched_photos', true],
    ['Would you meet again?', 'would_meet_again', null],
  ],
  rating: 'overall_rating',
  send: ({ scheduledDateId }, feedback) => send(scheduledDateId, feedback),
  log: 'Feedback submit error:',
})
