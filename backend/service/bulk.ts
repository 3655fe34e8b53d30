/*
 * Sends one message or one invitation to many people, with gifts if wanted. Both ways first narrow
 * down the recipients, then compare the whole bill with the wallet, and only then go from person
 * to person. The limits are counted differently: messages by who receives them, invitations by who
 * sends them. Both counts live in maps of times that today reads and count extends.
 */
import type {
  BulkDateInvitationRequest,
  BulkDateInvitationResult,
  BulkMessageRequest,
  BulkMessageResult,
} from '#core/records/bulk.ts'
import { refuse, slot } from '../kit.ts'
import type { Person, World } from '../world.ts'
import { isBlocked } from './blocks.ts'
import { needGate } from './gates.ts'
import { itemOf } from './gifts.ts'
import { sendGift } from './giving.ts'
import { invitationsOf, invite } from './invitations.ts'
import { talkOf, write } from './messages.ts'
import { notifyOfMessage } from './notices.ts'
import { needWelcome } from './privacy.ts'
import { riskIn } from './risk.ts'
import { warn } from './safety-alerts.ts'
import { search } from './search.ts'
import { answerLater } from './small-talk.ts'

const DAY = 24 * 3600_000
const LONGEST = 4000
/** First messages to many that somebody gets in a day; then their inbox has a break. */
const ENOUGH = 3
/** People whom somebody may invite this way in a day. */
const INVITATIONS = 100
/** Of many who were written to, so many answer: nobody could read more at once. */
const ANSWERS = 2

type Times = Map<Person, number[]>
const messagesFor = slot((world): Times => {
  // Some were found by others today.
  const popular = world.people.filter(({ crowd, user_id }) => crowd && user_id % 8 === 0)
  // Three entries of this moment fill the quota, so these people are left out until a day has
  // passed.
  return new Map(popular.map(person => [person, Array(ENOUGH).fill(world.now())]))
})
const invitationsBy = slot((): Times => new Map())

/**
 * A day is the last 24 hours, not the calendar day.
 */
const today = (world: World, times: Times, person: Person) =>
  (times.get(person) ?? []).filter(time => time > world.now() - DAY)
/**
 * Rewrites the list from today's entries, which also drops the expired ones.
 */
const count = (world: World, times: Times, person: Person) =>
  times.set(person, [...today(world, times, person), world.now()])

/** The people who were named, or those whom the criteria find. */
function recipients(
  world: World,
  me: Person,
  { recipient_profile_secure_ids: ids, search_criteria }: BulkMessageRequest | BulkDateInvitationRequest,
): Person[] {
  if (!ids && !search_criteria) throw refuse(422, 'Name the people, or say how to find them.')
  // Named ids win over criteria. Doubles are removed so that nobody gets two messages, and unknown
  // ids vanish without an error.
  const people = ids
    ? [...new Set(ids)].flatMap(profile_secure_id => world.find({ profile_secure_id }) ?? [])
    : search(world, me, search_criteria!).found
  return people.filter(person => person !== me && !isBlocked(world, me, person))
}

/** Refuses before anybody gets anything: whoever can't pay for all pays for nobody. */
function checkBill(world: World, me: Person, gifts: number[], people: Person[]) {
  // Gifts of 200 and 300 cents for 4 people need 2000 cents; a balance of just that is enough.
  const each = gifts.reduce((sum, id) => sum + itemOf(world, id).price_cents, 0)
  if (each * people.length > me.wallet.balance_cents)
    throw refuse(400, 'insufficient balance: add coins to your wallet first.')
}
function give(world: World, me: Person, gifts: number[], { profile_secure_id }: Person) {
  for (const item_id of gifts)
    sendGift(world, me, { receiver_profile_secure_id: profile_secure_id, item_id }, 'wallet')
}

function isWelcome(world: World, me: Person, to: Person) {
  // needWelcome refuses by throwing; here a refusal only leaves the person out, and the others
  // still get their message.
  try {
    needWelcome(world, me, to)
    return true
  } catch {
    return false
  }
}

function personalized(message: string, { profile }: Person): string {
  const [interest] = profile.interests ?? []
  const vibe = interest ? `your love of ${interest.toLowerCase()} is catching` : 'you seem good to be around'
  // The replacements are functions because in a plain string, signs such as $& in a nickname would
  // be read as patterns.
  return message.replaceAll('{name}', () => profile.nick_name).replaceAll('{vibe}', () => vibe)
}

/** Writes to everybody with whom there is no conversation yet. */
export function messageMany(world: World, me: Person, request: BulkMessageRequest): BulkMessageResult {
  needGate(me, 'message')
  const message = request.message.trim()
  if (!message || message.length > LONGEST) throw refuse(422, 'Write 1 to 4000 characters.')
  const gifts = request.virtual_item_ids ?? []
  const strangers = recipients(world, me, request).filter(
    person => !talkOf(world, me, person).length && isWelcome(world, me, person),
  )
  // Two earlier messages within the day still let a third through; with three, the person is left
  // out and counted as fatigue.
  const reached = strangers.filter(person => today(world, messagesFor(world), person).length < ENOUGH)
  checkBill(world, me, gifts, reached)
  for (const [n, person] of reached.entries()) {
    count(world, messagesFor(world), person)
    const content = personalized(message, person)
    // The risk is judged on the words as this person gets them, after the placeholders are filled.
    const written = write(world, me, person, { content, risk_flag: !!riskIn(content) })
    warn(world, written)
    notifyOfMessage(world, me, person, content)
    give(world, me, gifts, person)
    // n starts at 0, so the first two answer.
    if (n < ANSWERS) answerLater(world, written)
  }
  // gifts_sent is the number of gifts per person, or 0 if nobody was reached.
  return {
    recipients_count: reached.length,
    gifts_sent: reached.length && gifts.length,
    fatigue_excluded_count: strangers.length - reached.length,
    sent_profile_secure_ids: reached.map(person => person.profile_secure_id),
  }
}

/** Whoever still has to answer this person's invitation. */
export const pendingReceiversOf = (world: World, me: Person): Person[] =>
  invitationsOf(world)
    .filter(({ from, status }) => from === me && status === 'Pending')
    .map(({ to }) => to)

/** Asks everybody out who isn't asked yet, up to the day's limit. */
export function inviteMany(
  world: World,
  me: Person,
  request: BulkDateInvitationRequest,
): BulkDateInvitationResult {
  needGate(me, 'schedule_date')
  // Never below 0, since the slice further down stops at what is left.
  const left = INVITATIONS - today(world, invitationsBy(world), me).length
  if (!left) throw refuse(429, 'You have invited as many people as a day allows.')
  const asked = pendingReceiversOf(world, me)
  // Filtered before the cut, so that people already asked don't use up places: with 95 invitations
  // in the last day and 8 new people, 5 are asked and 0 remain.
  const people = recipients(world, me, request)
    .filter(person => !asked.includes(person))
    .slice(0, left)
  const gifts = request.virtual_item_ids ?? []
  checkBill(world, me, gifts, people)
  const { proposed_datetimes, locations } = request.schedule_data
  for (const person of people) {
    const receiver_profile_secure_id = person.profile_secure_id
    const message = request.invitation_message
    invite(world, me, { receiver_profile_secure_id, proposed_datetimes, locations, message })
    // Counted after invite, so that one that throws uses up nothing.
    count(world, invitationsBy(world), me)
    give(world, me, gifts, person)
  }
  const remaining = left - people.length
  return {
    recipients_count: people.length,
    daily_limit_remaining: remaining,
    daily_limit: { remaining },
  }
}
