/*
 * Carries a date from the accepted invitation to the rating afterwards. accept creates it as
 * Scheduled; from there it goes to Cancelled or to Completed, and no code here leads back. Both
 * people share one record, and what differs between them, such as who has checked or rated, is
 * kept as sets of persons. The functions that take an id reach the record by dateOf, which finds
 * only the person's own dates, and seenBy tells it from that person's side.
 */
import { calendarEntry } from '#core/dates/calendar-file.ts'
import type { DateLocation, DiscreetHelpRequest, ScheduledDate } from '#core/records/dates.ts'
import type { DateFeedback } from '#core/records/feedback.ts'
import { refuse, slot } from '../kit.ts'
import { sampleDates } from '../people/dates.ts'
import type { Person, World } from '../world.ts'
import { isBlocked } from './blocks.ts'
import { giftsOf } from './gifts.ts'
import { answer, hasPassed, momentsOf, waitingFor } from './invitations.ts'
import { notify } from './notices.ts'
import { award } from './trust.ts'

/** Trust points for going safely, once a date. */
const SAFE = 2
/**
 * The keys also decide which fields describeMeeting writes, and the numbers how long each may be.
 */
const LONGEST = { direction_instructions: 500, appearance_description: 200 }

interface Kept
  extends Pick<
    ScheduledDate,
    | 'scheduled_date_id'
    | 'status'
    | 'location'
    | 'direction_instructions'
    | 'appearance_description'
    | 'cancellation_reason'
  > {
  /** Who had asked. */
  from: Person
  to: Person
  /**
   * The moment that the lists are sorted by, in milliseconds.
   */
  at: number
  /** As it was proposed: without a zone, both read it as a time of where they are. */
  time: string
  /**
   * Gifts from before this moment don't count towards the date.
   */
  made_at: number
  cancelled_by?: Person
  /** Who has written the meeting details. */
  described_by?: Person | undefined
  /**
   * Whoever has done the safety check; being in here rules out a second award.
   */
  checked: Set<Person>
  rated: Set<Person>
  calls: { by: Person; at: number; request: DiscreetHelpRequest }[]
}

const datesOf = slot((world): Kept[] =>
  sampleDates(world).flatMap(({ from, to, rated = [], ...date }) => {
    // A sample whose two people are not both in this world is left out.
    const [asker, asked] = [world.find({ nickname: from }), world.find({ nickname: to })]
    if (!asker || !asked) return []
    const raters = new Set([asker, asked].filter(({ nickname }) => rated.includes(nickname)))
    return {
      ...date,
      time: iso(date.at),
      from: asker,
      to: asked,
      checked: new Set<Person>(),
      rated: raters,
      calls: [],
    }
  }),
)

const isOf = (me: Person) => (date: Kept) => date.from === me || date.to === me
const otherIn = (date: Kept, me: Person) => (date.from === me ? date.to : date.from)
const iso = (time: number) => new Date(time).toISOString()

function dateOf(world: World, me: Person, id: unknown): Kept {
  // Filtering by person first gives a stranger's date the same 404 as one that doesn't exist.
  // Number() lets an id arrive as text, such as '12'.
  const date = datesOf(world)
    .filter(isOf(me))
    .find(({ scheduled_date_id }) => scheduled_date_id === Number(id))
  if (!date) throw refuse(404, 'Date not found')
  return date
}

function seenBy(world: World, me: Person, date: Kept): ScheduledDate {
  const other = otherIn(date, me)
  // Only gifts from the other one to the viewer count, from the moment the date was made; the two
  // may thus see different numbers.
  const gifts = giftsOf(world).filter(
    ({ from, to, at }) => from === other.user_id && to === me.user_id && at >= date.made_at,
  )
  // If there are details without a known writer, the invited person is named for them; without
  // details, nobody is.
  const { direction_instructions = null, appearance_description = null } = date
  return {
    scheduled_date_id: date.scheduled_date_id,
    other_user_nickname: other.profile.nick_name,
    other_user_profile_secure_id: other.profile_secure_id,
    other_user_avatar: other.profile.primary_photo_url ?? null,
    datetime: date.time,
    location: date.location,
    status: date.status,
    gifts_received_count: gifts.length,
    is_sender: date.from === me,
    direction_instructions,
    appearance_description,
    meeting_details_set_by:
      direction_instructions || appearance_description
        ? (date.described_by ?? date.to).profile_secure_id
        : null,
    cancellation_reason: date.cancellation_reason ?? null,
    cancelled_by: date.cancelled_by?.profile_secure_id ?? null,
  }
}

/** The soonest first, then what is over, the latest first. */
export function datesFor(world: World, me: Person, includesPast: boolean): ScheduledDate[] {
  const now = world.now()
  const mine = datesOf(world).filter(isOf(me))
  // Only the time decides, not the status: a cancelled date that lies ahead is listed here, too.
  // At noon, dates at 15:00 and 13:00 today come out as 13:00, 15:00, and after them the past
  // ones, 11:00 before 9:00.
  const ahead = mine.filter(({ at }) => at > now).sort((a, b) => a.at - b.at)
  const past = mine.filter(({ at }) => at <= now).sort((a, b) => b.at - a.at)
  return [...ahead, ...(includesPast ? past : [])].map(date => seenBy(world, me, date))
}
export const dateFor = (world: World, me: Person, id: unknown) => seenBy(world, me, dateOf(world, me, id))

/** How many dates somebody has been on. */
export const completedDates = (world: World, person: Person): number =>
  datesOf(world).filter(date => isOf(person)(date) && date.status === 'Completed').length

/** A yes to an invitation makes a date of it. */
export function accept(world: World, me: Person, id: unknown, time: string, location: DateLocation) {
  const invitation = waitingFor(world, me, id)
  if (!invitation) throw refuse(400, 'Invitation already processed')
  if (!invitation.proposed_datetimes.includes(time)) throw refuse(400, 'Choose one of the proposed times.')
  if (hasPassed(time, world.now())) throw refuse(400, 'This time has passed. Ask for another one.')
  // Whoever asked goes there, too, and must not find another place than their own.
  const place = invitation.locations.find(
    ({ name, address }) => name === location.name && address === location.address,
  )
  if (!place) throw refuse(400, 'Choose one of the proposed places.')
  // The checks come before this line, so that a wrong time or place leaves the invitation
  // unanswered.
  answer(world, me, id, 'Accepted')
  datesOf(world).push({
    scheduled_date_id: world.newId(),
    status: 'Scheduled',
    from: invitation.from,
    to: me,
    at: Date.parse(time),
    time,
    made_at: world.now(),
    location: place,
    checked: new Set(),
    rated: new Set(),
    calls: [],
  })
}

export function cancelDate(world: World, me: Person, id: unknown, reason: string | undefined) {
  const date = dateOf(world, me, id)
  if (date.status !== 'Scheduled') throw refuse(409, 'This date is over or was cancelled.')
  const other = otherIn(date, me)
  // With a block between the two, the reason is not kept, so that these words don't reach the
  // other one. The cancellation itself goes ahead.
  const cancellation_reason = isBlocked(world, me, other) ? undefined : reason
  Object.assign(date, { status: 'Cancelled', cancellation_reason, cancelled_by: me })
  world.emit(other, 'scheduled_date_cancelled', undefined)
  notify(world, other, {
    type: 'date_cancelled',
    title: `${me.profile.nick_name} cancelled your date`,
    resource_type: 'schedule',
    resource_id: date.scheduled_date_id,
    from: me,
  })
}

/** The app asks whoever was invited for directions and looks, the site both people. Nothing clears them. */
export function describeMeeting(
  world: World,
  me: Person,
  id: unknown,
  details: { [Name in keyof typeof LONGEST]?: string | undefined },
) {
  const date = dateOf(world, me, id)
  // These are words for the other one.
  if (isBlocked(world, date.from, date.to)) throw refuse(404, 'This person is no longer here.')
  const names = Object.keys(LONGEST) as (keyof typeof LONGEST)[]
  // Trimmed before it is measured, so blanks at the ends don't count towards the limit; exactly
  // 500 characters of directions still pass.
  const texts = names.map(name => [name, details[name]?.trim() || null] as const)
  if (texts.some(([name, text]) => (text?.length ?? 0) > LONGEST[name]))
    throw refuse(422, 'This is too long.')
  // Both fields are written at once, and the last writer stands for both.
  Object.assign(date, Object.fromEntries(texts), { described_by: me })
  const { direction_instructions, appearance_description, meeting_details_set_by } = seenBy(world, me, date)
  return { direction_instructions, appearance_description, meeting_details_set_by }
}

export const hasChecked = (world: World, me: Person, id: unknown) => dateOf(world, me, id).checked.has(me)
export function checkSafety(world: World, me: Person, id: unknown) {
  const date = dateOf(world, me, id)
  if (date.status !== 'Scheduled') throw refuse(409, 'This date is over or was cancelled.')
  // Must be read before add, or no check would ever count as the first.
  const isFirst = !date.checked.has(me)
  date.checked.add(me)
  // The && keeps award from being called for a second check. A first one may still give false,
  // when the award adds no points.
  return { trust_bonus_awarded: isFirst && award(world, me, SAFE, 'safety_check').delta > 0 }
}

/** Every call is kept: several of them may tell where somebody was taken. */
export function hearCall(world: World, me: Person, id: unknown, request: DiscreetHelpRequest) {
  dateOf(world, me, id).calls.push({ by: me, at: world.now(), request })
}

export function complete(world: World, me: Person, id: unknown) {
  const date = dateOf(world, me, id)
  // The other one may have said so first.
  if (date.status === 'Completed') return
  if (date.status === 'Cancelled') throw refuse(409, 'This date was cancelled.')
  // A time without a zone can stand for several moments; the first one that momentsOf gives must
  // have come.
  if (momentsOf(date.time)[0] > world.now()) throw refuse(409, 'This date is still to come.')
  // This opens the rating: toRate and rateDate accept only completed dates, and completedDates
  // counts them.
  date.status = 'Completed'
}

export const hasRated = (world: World, me: Person, id: unknown) => dateOf(world, me, id).rated.has(me)
/** The dates that somebody still has to say a word about. */
export const toRate = (world: World, me: Person): Pick<ScheduledDate, 'scheduled_date_id'>[] =>
  datesOf(world)
    .filter(date => isOf(me)(date) && date.status === 'Completed' && !date.rated.has(me))
    .map(({ scheduled_date_id }) => ({ scheduled_date_id }))

export function rateDate(world: World, me: Person, id: unknown, feedback: DateFeedback) {
  const date = dateOf(world, me, id)
  const stars = feedback.overall_rating
  // isInteger also refuses text and missing values, so '5' fails just as 4.5 does.
  if (!Number.isInteger(stars) || stars < 1 || stars > 5) throw refuse(422, 'Choose one to five stars.')
  if (date.status !== 'Completed') throw refuse(409, 'Mark the date as completed first.')
  // One rating per person: the other one can still give theirs.
  if (date.rated.has(me)) throw refuse(409, 'You have rated this already.')
  date.rated.add(me)
}

export function calendarOf(world: World, me: Person, id: unknown) {
  // Goes through dateFor, so the entry is told from this person's side, and somebody else's date
  // is refused.
  return calendarEntry(dateFor(world, me, id), world.now())
}
