/*
 * Takes what people say after a date or a party, and tells whether they have already said it.
 * Dates and parties have separate services but the same pattern: a POST hands over the answers,
 * and a status route lets a client see whether to ask at all. For dates, there is also a list of
 * those still to be rated and a way to mark one as completed.
 */
import type { DateFeedback } from '#core/records/feedback.ts'
import { routes } from '../kit.ts'
import { complete, hasRated, rateDate, toRate } from '../service/dates.ts'
import { hasRatedParty, rateParty } from '../service/parties/feedback.ts'

export default routes(on => {
  // The questions marked optional accept null, which stands for no answer; the other flags must be
  // given.
  on.post(
    '/api/feedback/date/:id',
    {
      overall_rating: 'number',
      was_respectful: 'flag',
      was_on_time: 'flag',
      matched_photos: 'flag',
      would_meet_again: 'flag?',
      comment: 'text?',
    },
    ({ world, me, body, params }) => rateDate(world, me, params.id, body as unknown as DateFeedback),
  )
  // Does not collide with the other GET route for dates, which has a further segment after its id.
  on.get('/api/feedback/date/pending', ({ world, me }) => toRate(world, me))
  on.get('/api/feedback/date/:id/status', ({ world, me, params }) => ({
    submitted: hasRated(world, me, params.id),
  }))
  on.post('/api/feedback/date/:id/complete', {}, ({ world, me, params }) => complete(world, me, params.id))

  on.post(
    '/api/feedback/party/:id',
    {
      rating: 'number',
      was_party_real: 'flag',
      host_was_friendly: 'flag',
      matched_description: 'flag',
      would_attend_again: 'flag?',
      comment: 'text?',
    },
    ({ world, me, body, params }) => rateParty(world, me, params.id, body.rating),
  )
  on.get('/api/feedback/party/:id/status', ({ world, me, params }) => ({
    submitted: hasRatedParty(world, me, params.id),
  }))
})
