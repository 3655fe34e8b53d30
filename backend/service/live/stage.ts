/*
 * Moves viewers of a running session on and off its stage. A raised hand is a request to the host,
 * an invitation holds a place for a limited time, and accepting it makes the viewer a guest; all
 * three states are kept on the session. Invitations that expire or are cancelled end in withdraw,
 * and guests leave through takeOff. Both do nothing when there is nothing left to end, so timers,
 * hosts and departures may overlap.
 */
import { silence } from '../../stand-ins/media/door.ts'
import type { Person, World } from '../../world.ts'
import { type Live, OVER } from './live.ts'
import { runningLive, viewersOf } from './sessions.ts'
import { about, tellRoom } from './tell.ts'

/** Beside the host. */
const PLACES = { solo: 0, date: 1, multi: 3, audio: 3 }
const INVITED_MS = 24_000
/** How long a guest's place is kept when the connection is lost. */
const GRACE_MS = 20_000

/**
 * The running waits for guests who lost their connection, each held as the function that cancels
 * it. Being weak, the map doesn't keep a session alive.
 */
const kept = new WeakMap<Live, Map<Person, () => void>>()

const one = (live: Live, { profile_secure_id }: Person) => ({ ...about(live), profile_secure_id })
/**
 * viewersOf leaves out the host, so hosts can neither raise a hand nor be invited in their own
 * session.
 */
const inRoom = (live: Live, person: Person) => viewersOf(live).has(person)

export function raiseHand(world: World, me: Person, id: unknown) {
  const live = runningLive(world, id)
  if (!live || !inRoom(live, me) || live.hands.has(me) || live.guests.has(me) || live.invited.has(me)) return
  if (live.wish.format !== 'multi' && live.wish.format !== 'audio') return
  live.hands.set(me, world.now())
  tellRoom(world, live, 'live:request_added', { ...one(live, me), name: me.profile.nick_name }, live.host)
}

export function lowerHand(world: World, me: Person, id: unknown) {
  const live = runningLive(world, id)
  if (live?.hands.delete(me)) tellRoom(world, live, 'live:request_removed', one(live, me), live.host)
}

function whyNotInvite(live: Live, guest: Person | undefined): string | undefined {
  if (!guest || !inRoom(live, guest)) return 'They have left the room.'
  if (live.guests.has(guest)) return 'They are on stage already.'
  // Open invitations take up places too, or more people could accept than fit. In a multi session,
  // two guests and one invitation make 3, so a fourth person is turned away; a solo session has 0
  // places and is always full.
  if (live.guests.size + live.invited.size >= PLACES[live.wish.format]) return 'The stage is full.'
}

export function invite(world: World, me: Person, id: unknown, guestId: string) {
  const live = runningLive(world, id)
  const guest = world.find({ profile_secure_id: guestId })
  if (live?.host !== me) return refuse(world, me, OVER)
  // A repeated invitation changes nothing: the first deadline stands.
  if (guest && live.invited.has(guest)) return
  const error = whyNotInvite(live, guest)
  if (error || !guest) return refuse(world, me, error)
  // An invited person no longer waits with a raised hand, and the host's list hears of it.
  lowerHand(world, guest, id)
  const until = world.now() + INVITED_MS
  const callOff = world.after(INVITED_MS, () => withdraw(world, live, guest, 'live:invite_expired'))
  live.invited.set(guest, { until, callOff })
  const invitation = {
    ...about(live),
    host_profile_secure_id: me.profile_secure_id,
    host_name: me.profile.nick_name,
    viewer_count: viewersOf(live).size,
    expires_at: new Date(until).toISOString(),
  }
  tellRoom(world, live, 'live:guest_invited', invitation, guest)
}
const refuse = (world: World, host: Person, error: string | undefined) =>
  world.emit(host, 'live:guest_invite_error', { error })

/** Only the two concerned hear of it: a client takes any withdrawal for one of its own invitation. */
function withdraw(
  world: World,
  live: Live,
  guest: Person,
  event: 'live:invite_expired' | 'live:invite_cancelled',
) {
  const invitation = live.invited.get(guest)
  if (!invitation) return
  invitation.callOff()
  live.invited.delete(guest)
  for (const person of [live.host, guest]) tellRoom(world, live, event, one(live, guest), person)
}

export function cancelInvite(world: World, me: Person, id: unknown, guestId: string) {
  const live = runningLive(world, id)
  const guest = world.find({ profile_secure_id: guestId })
  if (live?.host === me && guest) withdraw(world, live, guest, 'live:invite_cancelled')
}

export function answerInvite(world: World, me: Person, id: unknown, accept: boolean) {
  const live = runningLive(world, id)
  if (!live || !inRoom(live, me)) return
  const tellMe = (event: 'live:guest_joined' | 'live:invite_expired') =>
    tellRoom(world, live, event, { ...one(live, me), name: me.profile.nick_name }, me)
  const invitation = live.invited.get(me)
  // The answer came twice, or too late.
  if (!invitation) return accept && tellMe(live.guests.has(me) ? 'live:guest_joined' : 'live:invite_expired')
  // The timer must stop here. Otherwise someone who declines after 5 seconds and is invited again
  // at 10 would lose the new invitation at 24, after 14 seconds.
  invitation.callOff()
  live.invited.delete(me)
  if (!accept) return tellRoom(world, live, 'live:guest_declined', one(live, me), live.host)
  live.guests.add(me)
  // Unlike `guests`, this set keeps people who step down, so the summary counts everybody who was
  // on stage, each once.
  live.sums.speakers.add(me)
  tellRoom(world, live, 'live:guest_joined', { ...one(live, me), name: me.profile.nick_name })
}

function takeOff(world: World, live: Live, guest: Person) {
  // Silencing and telling the room happen once, however many ways lead here.
  if (!live.guests.delete(guest)) return
  silence(world, live.id, guest)
  tellRoom(world, live, 'live:guest_removed', one(live, guest))
}

export function removeGuest(world: World, me: Person, id: unknown, guestId: string) {
  const live = runningLive(world, id)
  const guest = world.find({ profile_secure_id: guestId })
  // Guests may also step down by themselves.
  if (live && guest && (live.host === me || guest === me)) takeOff(world, live, guest)
}

/**
 * Somebody has left the room: their invitation ends, and their place on stage. When only the connection was lost, both
 * wait for them a while.
 */
export function vacate(world: World, live: Live, person: Person, isLost: boolean) {
  if (!isLost) {
    withdraw(world, live, person, 'live:invite_expired')
    return takeOff(world, live, person)
  }
  // After a lost connection an invitation simply runs on to its own deadline; a guest's place
  // needs a wait of its own.
  if (!live.guests.has(person)) return
  const waits = kept.get(live) ?? new Map<Person, () => void>()
  kept.set(live, waits)
  // Cancels the wait from an earlier loss. Without this, a guest lost at 0 seconds, back at 5 and
  // lost again at 15 would be taken off at 20 instead of 35.
  waits.get(person)?.()
  waits.set(
    person,
    world.after(GRACE_MS, () => inRoom(live, person) || takeOff(world, live, person)),
  )
}
