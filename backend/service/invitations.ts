/*
 * Holds the date invitations between two people and moves each from 'Pending' to an answer or to
 * 'Withdrawn'. Both sides read one shared list whose rows point to the two people; the listings
 * turn these into nickname, secure id and photo of the other side. A new invitation passes its
 * checks, goes to the front and is then announced by event and notice. Answering and withdrawing
 * find the row from the proper side and change its status in place, so both listings show it at
 * once.
 */
import type { ChatMessage } from '#core/records/chat.ts'
import type { DateInvitation, DateInvitationRequest } from '#core/records/dates.ts'
import { refuse, slot } from '../kit.ts'
import { sampleInvitations } from '../people/dates.ts'
import type { Person, World } from '../world.ts'
import { isBlocked } from './blocks.ts'
import { documentState } from './documents.ts'
import { notify } from './notices.ts'

const iso = (time: number) => new Date(time).toISOString()

/**
 * Leaves out all fields starting with `sender_` or `receiver_` and the image: they are read from
 * the two people when a listing is made, so a changed nickname or photo shows there too.
 */
type Kept = Omit<DateInvitation, `${'sender' | 'receiver'}_${string}` | 'image'> & {
  from: Person
  to: Person
}
export const invitationsOf = slot((world): Kept[] =>
  sampleInvitations(world).flatMap(({ from, to, times, locations, message, at }, n) => {
    const [asker, asked] = [world.find({ nickname: from }), world.find({ nickname: to })]
    // A sample whose people are not both in this world is dropped. Ids come from the place in the
    // sample list, so a dropped one leaves a gap and the others keep their number.
    if (!asker || !asked) return []
    return {
      invitation_id: n + 1,
      status: 'Pending',
      proposed_datetimes: times.map(iso),
      locations,
      message,
      created_date: iso(at),
      from: asker,
      to: asked,
    }
  }),
)

/** Between which moments a time lies. One without a zone is a time of wherever its writer lives. */
export const momentsOf = (time: string): [earliest: number, latest: number] =>
  /T[\d:.]+$/.test(time)
    ? [Date.parse(`${time}+14:00`), Date.parse(`${time}-12:00`)]
    : [Date.parse(time), Date.parse(time)]
/**
 * Passed only when it is over everywhere. '2030-05-01T20:00' has no zone, so it lies between 06:00
 * UTC that day and 08:00 UTC the next, and the later one decides. An unreadable time gives NaN,
 * for which the comparison is false, so it counts as passed.
 */
export const hasPassed = (time: string, now: number) => !(momentsOf(time)[1] > now)

export function invite(world: World, from: Person, request: DateInvitationRequest): Kept {
  // When a request carries both ids, `receiver_id` decides.
  const to = request.receiver_id
    ? world.find({ user_id: request.receiver_id })
    : world.find({ profile_secure_id: request.receiver_profile_secure_id })
  // The same answer for an unknown person, oneself and a block, so that the words do not give a
  // block away.
  if (!to || to === from || isBlocked(world, from, to)) throw refuse(404, 'This person is no longer here.')
  const { proposed_datetimes, locations, message = null } = request
  if (!proposed_datetimes.length || !locations.length) throw refuse(400, 'Choose a time and a place.')
  // One passed time among several is enough to refuse the whole request.
  if (proposed_datetimes.some(time => hasPassed(time, world.now())))
    throw refuse(400, 'Choose a time that is still to come.')
  // Counts in this direction only: an open invitation from the other person does not stand in the
  // way, and neither does one that was answered or withdrawn.
  const isWaiting = (one: Kept) => one.from === from && one.to === to && one.status === 'Pending'
  if (invitationsOf(world).some(isWaiting))
    throw refuse(409, 'You already have a pending invitation to this person.')

  const created_date = iso(world.now())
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
  // Put at the front, so both listings, which keep the order of the list, show the latest first.
  invitationsOf(world).unshift(kept)
  const name = from.profile.nick_name
  world.emit(to, 'schedule_invitation_received', { invitation_id, sender_nickname: name })
  notify(world, to, {
    type: 'date_invitation',
    title: `${name} asks you on a date`,
    resource_type: 'schedule',
    resource_id: invitation_id,
    from,
  })
  return kept
}

/**
 * Takes `from` and `to` out before spreading the rest, so that no whole person ends up in the
 * record. Answered and withdrawn invitations stay listed with their status.
 */
export const received = (world: World, me: Person): DateInvitation[] =>
  invitationsOf(world)
    .filter(({ from, to }) => to === me && !isBlocked(world, me, from))
    .map(({ from, to: _, ...invitation }) => ({
      ...invitation,
      sender_nickname: from.profile.nick_name,
      sender_profile_secure_id: from.profile_secure_id,
      image: from.profile.primary_photo_url ?? null,
    }))

export const sent = (world: World, me: Person): DateInvitation[] =>
  invitationsOf(world)
    .filter(({ from }) => from === me)
    .map(({ from: _, to, ...invitation }) => ({
      ...invitation,
      receiver_nickname: to.profile.nick_name,
      receiver_profile_secure_id: to.profile_secure_id,
      receiver_is_verifying: documentState(world, to).status === 'pending',
      image: to.profile.primary_photo_url ?? null,
    }))

/** An invitation as its message in the chat shows it. */
export const cardOf = ({
  invitation_id,
  status,
  proposed_datetimes,
  locations,
  message,
}: Kept): Pick<ChatMessage, 'invitation_data'> => ({
  invitation_data: {
    invitation_id,
    status: status === 'Withdrawn' ? 'Cancelled' : status,
    proposed_datetimes,
    locations,
    message,
  },
})

/** An invitation that this person can still answer. */
export const waitingFor = (world: World, me: Person, id: unknown): Kept | undefined =>
  invitationsOf(world).find(
    ({ invitation_id, from, to, status }) =>
      invitation_id === Number(id) && to === me && status === 'Pending' && !isBlocked(world, me, from),
  )

/** Whoever has asked takes it back, as long as there is no answer. */
export function withdraw(world: World, me: Person, id: unknown): boolean {
  // The id may come as text: `Number` makes '12' match 12, and what is no number becomes NaN,
  // which equals no id.
  const kept = invitationsOf(world).find(
    ({ invitation_id, from }) => invitation_id === Number(id) && from === me,
  )
  // An unknown id and an invitation already answered end here alike, so a yes cannot be withdrawn
  // afterwards.
  if (kept?.status !== 'Pending') return false
  kept.status = 'Withdrawn'
  world.emit(kept.to, 'schedule_invitation_withdrawn', { invitation_id: kept.invitation_id })
  return true
}

/** Whoever was asked says yes or no, once. Nothing when there is nothing to answer any more. */
export function answer(
  world: World,
  me: Person,
  id: unknown,
  status: 'Accepted' | 'Rejected',
): Kept | undefined {
  // Finds pending invitations only, so a second answer changes nothing and tells nobody.
  const kept = waitingFor(world, me, id)
  if (!kept) return
  kept.status = status
  const event = status === 'Accepted' ? 'schedule_invitation_accepted' : 'schedule_invitation_rejected'
  // Whoever answered may have other windows open.
  for (const person of [kept.from, me]) world.emit(person, event, { invitation_id: kept.invitation_id })
  const name = me.profile.nick_name
  // The event above goes to both people, the notice only to the one who asked.
  notify(world, kept.from, {
    type: status === 'Accepted' ? 'invitation_accepted' : 'invitation_rejected',
    title: status === 'Accepted' ? `${name} said yes to a date` : `${name} can't make it`,
    resource_type: 'schedule',
    resource_id: kept.invitation_id,
    from: me,
  })
  return kept
}
