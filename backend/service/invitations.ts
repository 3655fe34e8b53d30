import type { DateInvitation, DateInvitationRequest } from '#core/records/dates.ts'
import { refuse, slot } from '../kit.ts'
import type { Person, World } from '../world.ts'
import { isBlocked } from './blocks.ts'
import { notify } from './notices.ts'

type Kept = Omit<DateInvitation, `${'sender' | 'receiver'}_${string}`> & { from: Person; to: Person }
export const invitationsOf = slot((): Kept[] => [])

export function invite(world: World, from: Person, request: DateInvitationRequest): Kept {
  const to = request.receiver_id
    ? world.find({ user_id: request.receiver_id })
    : world.find({ profile_secure_id: request.receiver_profile_secure_id })
  if (!to || to === from || isBlocked(world, from, to)) throw refuse(404, 'This person is no longer here.')
  const { proposed_datetimes, locations, message = null } = request
  if (!proposed_datetimes.length || !locations.length) throw refuse(400, 'Choose a time and a place.')
  const late = proposed_datetimes.some(time => !(Date.parse(time) > world.now()))
  if (late) throw refuse(400, 'Choose a time that is still to come.')
  const isWaiting = (one: Kept) => one.from === from && one.to === to && one.status === 'Pending'
  if (invitationsOf(world).some(isWaiting))
    throw refuse(409, 'You already have a pending invitation to this person.')

  const created_date = new Date(world.now()).toISOString()
  const invitation_id = world.newId()
  const kept: Kept = {
    invitation_id,
    status: 'Pending',
    proposed_datetimes,
    locations,
    message,
    created_date,
    from,
    to,
  }
  invitationsOf(world).unshift(kept)
  const name = from.profile.nick_name
  world.emit(to, 'schedule_invitation_received', { invitation_id, sender_nickname: name })
  notify(world, to, {
    type: 'schedule_invitation_received',
    title: `${name} asks you on a date`,
    resource_type: 'schedule',
    resource_id: invitation_id,
    from,
  })
  return kept
}

export const received = (world: World, me: Person): DateInvitation[] =>
  invitationsOf(world)
    .filter(({ to }) => to === me)
    .map(({ from, to: _, ...invitation }) => ({
      ...invitation,
      sender_nickname: from.profile.nick_name,
      sender_profile_secure_id: from.profile_secure_id,
    }))

export const sent = (world: World, me: Person): DateInvitation[] =>
  invitationsOf(world)
    .filter(({ from }) => from === me)
    .map(({ from: _, to, ...invitation }) => ({
      ...invitation,
      receiver_nickname: to.profile.nick_name,
      receiver_profile_secure_id: to.profile_secure_id,
      receiver_is_verifying: false,
    }))
