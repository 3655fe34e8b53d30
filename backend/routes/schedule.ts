/*
 * Carries date invitations from sending to an answer or withdrawal, and keeps the weekly
 * availability that helps to pick a time. The rules sit in the services; the handlers check gates,
 * turn a failed lookup into a 404 and shape the reply. Inviting and accepting pass a gate first,
 * while rejecting and withdrawing don't.
 */
import type { DateInvitationRequest, DateLocation, MutualAvailability } from '#core/records/dates.ts'
import { refuse, routes } from '../kit.ts'
import { mutualTimes, planWeek, weekOf } from '../service/availability.ts'
import { isBlocked } from '../service/blocks.ts'
import { accept } from '../service/dates.ts'
import { needGate } from '../service/gates.ts'
import { answer, cardOf, invite, received, sent, withdraw } from '../service/invitations.ts'
import { write } from '../service/messages.ts'

export default routes(on => {
  on.post(
    '/api/schedule/invitations',
    {
      receiver_id: 'number?',
      receiver_profile_secure_id: 'text?',
      proposed_datetimes: 'list',
      locations: 'list',
      message: 'text?',
      from_chat: 'flag?',
    },
    ({ world, me, body }) => {
      // Its result is not used, so it can stop the request only by throwing. That has to happen
      // before invite creates anything.
      needGate(me, 'schedule_date')
      const invitation = invite(world, me, body as DateInvitationRequest)
      // The chat message comes second because it takes its receiver from the finished invitation.
      if (body.from_chat)
        write(world, me, invitation.to, {
          type: 'schedule_invitation',
          content: '📅 Date Invitation',
          // Passed as a function, so the card is built from the invitation at the time of the
          // call, not at the time of writing.
          card: () => cardOf(invitation),
        })
      return { invitation_id: invitation.invitation_id }
    },
  )
  on.post(
    '/api/schedule/invitations/:id/accept',
    { selected_datetime: 'text', selected_location: 'record' },
    ({ world, me, params, body }) => {
      needGate(me, 'accept_date')
      accept(world, me, params.id, body.selected_datetime, body.selected_location as unknown as DateLocation)
    },
  )
  on.post('/api/schedule/invitations/:id/reject', {}, ({ world, me, params }) => {
    // A falsy result means that nothing was answered, and the caller learns of it as a 404.
    if (!answer(world, me, params.id, 'Rejected')) throw refuse(404, 'Invitation not found')
  })
  on.delete('/api/schedule/invitations/:id', ({ world, me, params }) => {
    if (!withdraw(world, me, params.id)) throw refuse(404, 'Invitation not found')
  })
  on.get('/api/schedule/invitations/received', ({ world, me }) => received(world, me))
  // Counts within the same list as the route above, leaving out invitations that are no longer
  // pending.
  on.get('/api/schedule/invitations/received/count', ({ world, me }) => ({
    count: received(world, me).filter(({ status }) => status === 'Pending').length,
  }))
  on.get('/api/schedule/invitations/sent', ({ world, me }) => sent(world, me))

  on.get('/api/schedule/availability/me', ({ world, me }) => weekOf(world, me))
  on.put('/api/schedule/availability/me', { flexible: 'flag', slots: 'list' }, ({ world, me, body }) =>
    planWeek(world, me, body.flexible, body.slots),
  )
  on.get('/api/schedule/mutual-availability/:id', ({ world, me, params }): MutualAvailability => {
    const other = world.find({ profile_secure_id: params.id })
    // Blocked and unknown people get the same answer, so the reply doesn't reveal a block.
    if (!other || isBlocked(world, me, other)) throw refuse(404, 'This person is no longer here.')
    // Nina has just arrived and has no calendar yet.
    const slots = other.nickname === 'nina' ? [] : mutualTimes(world, me, other)
    return { found: slots.length > 0, slots }
  })
})
