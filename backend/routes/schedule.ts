import type { DateInvitationRequest, MutualAvailability } from '#core/records/dates.ts'
import { refuse, routes } from '../kit.ts'
import { needGate } from '../service/gates.ts'
import { answer, cardOf, invite, received, sent } from '../service/invitations.ts'
import { write } from '../service/messages.ts'

const HOUR = 3_600_000

/** Evenings that suit two people; which ones depends on the people, so that not all pairs get the same. */
function evenings(now: number, seed: number): MutualAvailability['slots'] {
  // Everybody lives in this machine's time zone.
  const midnight = new Date(now).setHours(0, 0, 0, 0)
  return [1, 2, 3].map(n => {
    const time = new Date(midnight + ((seed % 3) + 2 * n) * 24 * HOUR + (17 + n) * HOUR)
    const label = time.toLocaleString('en-US', {
      weekday: 'short',
      month: 'short',
      day: 'numeric',
      hour: 'numeric',
    })
    return { datetime: time.toISOString(), label }
  })
}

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
      needGate(me, 'schedule_date')
      const invitation = invite(world, me, body as DateInvitationRequest)
      if (body.from_chat)
        write(world, me, invitation.to, {
          type: 'schedule_invitation',
          content: '📅 Date Invitation',
          card: () => cardOf(invitation),
        })
      return { invitation_id: invitation.invitation_id }
    },
  )
  on.post(
    '/api/schedule/invitations/:id/accept',
    { selected_datetime: 'text', selected_location: 'record' },
    ({ world, me, params }) => {
      needGate(me, 'accept_date')
      if (!answer(world, me, params.id, 'Accepted')) throw refuse(400, 'Invitation already processed')
    },
  )
  on.post('/api/schedule/invitations/:id/reject', {}, ({ world, me, params }) => {
    if (!answer(world, me, params.id, 'Rejected')) throw refuse(404, 'Invitation not found')
  })
  on.get('/api/schedule/invitations/received', ({ world, me }) => received(world, me))
  on.get('/api/schedule/invitations/received/count', ({ world, me }) => ({
    count: received(world, me).filter(({ status }) => status === 'Pending').length,
  }))
  on.get('/api/schedule/invitations/sent', ({ world, me }) => sent(world, me))

  on.get('/api/schedule/mutual-availability/:id', ({ world, me, params }): MutualAvailability => {
    const other = world.find({ profile_secure_id: params.id })
    if (!other) throw refuse(404, 'This person is no longer here.')
    // Nina has just arrived and has no calendar yet.
    const slots = other.nickname === 'nina' ? [] : evenings(world.now(), me.user_id + other.user_id)
    return { found: slots.length > 0, slots }
  })
})
