/*
 * Builds the feedback dialog for parties with the shared `feedbackModal` and puts it on `window`,
 * so importing the module is what makes it available. The options given on opening supply the
 * names in the heading and the party id for sending.
 */
import type { PartyFeedbackOptions } from '#core/globals/modals.ts'
import { stacking } from '#core/look/stacking.ts'
import { sendFeedback } from '#core/parties/api.ts'
import type { PartyFeedback } from '#core/records/feedback.ts'
import { feedbackModal } from '../feedback/feedback-modal.ts'
import { element } from '../frame/dom.ts'
import { direct } from '../http/direct.ts'

window.PartyFeedbackModal = feedbackModal<PartyFeedbackOptions, PartyFeedback>({
  id: 'party-feedback-overlay',
  // Above the other modals: it may open over a date's feedback.
  order: stacking.MODAL + 20,
  title: 'Rate This Party',
  // A missing title or nickname becomes empty text, so the word undefined never shows up in the
  // sentence.
  about: ({ partyTitle, hostNickname }) => [
    element('em', '', partyTitle ?? ''),
    ' hosted by ',
    element('strong', '', hostNickname ?? ''),
  ],
  questions: [
    ['Did the party actually happen?', 'was_party_real', true],
    ['Was the host friendly?', 'host_was_friendly', true],
    ['Did it match the description?', 'matched_description', true],
    ['Would you attend again?', 'would_attend_again', null],
  ],
  rating: 'rating',
  send: ({ partyId }, feedback) => sendFeedback(partyId, feedback, direct),
  log: 'Party feedback submit error:',
})
