import type { DateFeedbackOptions } from '#core/globals/modals.ts'
import { stacking } from '#core/look/stacking.ts'
import { segment } from '#core/text/segment.ts'
import { feedbackModal } from '../feedback/feedback-modal.ts'
import { element } from '../frame/dom.ts'

window.DateFeedbackModal = feedbackModal<DateFeedbackOptions>({
  id: 'date-feedback-overlay',
  order: stacking.MODAL,
  title: 'Rate Your Date',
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
  path: ({ scheduledDateId }) => `/api/feedback/date/${segment(scheduledDateId)}`,
  log: 'Feedback submit error:',
})
