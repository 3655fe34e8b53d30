/*
 * Keeps people out by suspension or ban, and answers whether somebody is out at the moment. Each
 * person has a list of sanctions, newest first, to which suspending and banning add. Nothing is
 * removed: a sanction stops counting when its time is over or it is marked as lifted, so standing
 * is worked out from the list and the clock at each question. Keeping somebody out also ends their
 * sessions, and the check at sign-in then holds them off.
 */
import type { Standing } from '#core/records/moderation.ts'
import { refuse, slot } from '../kit.ts'
import { keptOut } from '../people/kept-out.ts'
import { endSessionsOf } from '../sessions.ts'
import type { Person, World } from '../world.ts'
import { audit } from './audit.ts'

/** Why and how long somebody was kept out. */
export interface Sanction {
  kind: 'suspension' | 'ban'
  reason: string
  from: number
  /** Milliseconds since the epoch; a ban has no end. */
  until: number | null
  by: Person | null
  /**
   * Lifting marks the sanction and leaves `until` as it was, so the history still shows what was
   * imposed.
   */
  lifted?: { at: number; by: Person; reason: string | null }
}

const HOUR = 3600_000
/** Ten years. More is a ban. */
const MOST_HOURS = 10 * 365 * 24

/**
 * An entry without hours becomes a ban without an end; one with hours: 48 ends two days after its
 * start.
 */
const allOf = slot(world => {
  const by = world.find({ nickname: 'olga' })!
  const ago = (days: number) => world.now() - days * 24 * HOUR
  const all = new Map<Person, Sanction[]>()
  for (const { nickname, reason, days, hours, lifted } of keptOut) {
    const person = world.find({ nickname })!
    const from = ago(days)
    const sanction: Sanction = {
      kind: hours ? 'suspension' : 'ban',
      reason,
      from,
      until: hours ? from + hours * HOUR : null,
      by,
    }
    audit(world, by, hours ? 'suspend_user' : 'ban_user', person, { reason, duration_hours: hours }, from)
    if (lifted) {
      sanction.lifted = { at: ago(lifted.days), by, reason: lifted.reason }
      audit(world, by, 'unsuspend_user', person, { reason: lifted.reason }, sanction.lifted.at)
    }
    // Appends, so the entries of one person must be listed newest first in `keptOut` for
    // `sanctionsOf` to keep its order.
    all.set(person, [...(all.get(person) ?? []), sanction])
  }
  return all
})

/** All of somebody's, newest first. */
export const sanctionsOf = (world: World, person: Person): Sanction[] => {
  const list = allOf(world).get(person) ?? []
  // Stores the list even when it is new. Otherwise `keepOut` would add a first sanction to an
  // array that nobody holds.
  allOf(world).set(person, list)
  return list
}

/** Somebody may be suspended anew before an earlier suspension has ended. */
const running = (world: World, person: Person, kind: Sanction['kind']) =>
  sanctionsOf(world, person).filter(
    each => each.kind === kind && !each.lifted && (each.until ?? Number.POSITIVE_INFINITY) > world.now(),
  )
const isOut = (world: World, person: Person, kind: Sanction['kind']) =>
  running(world, person, kind).length > 0

/**
 * The ban is asked about first, so it wins over a suspension that runs at the same time.
 */
export const standingOf = (world: World, person: Person): Standing =>
  isOut(world, person, 'ban') ? 'banned' : isOut(world, person, 'suspension') ? 'suspended' : 'active'

/** When somebody's suspension ends; null without one. */
export const suspendedUntil = (world: World, person: Person): number | null =>
  Math.max(...running(world, person, 'suspension').map(({ until }) => until!), 0) || null

const reasonIn = (reason: string) => {
  if (!reason.trim()) throw refuse(422, 'Say why.')
  return reason.trim()
}

function mayKeepOut(by: Person, person: Person) {
  if (person === by) throw refuse(400, 'You cannot keep yourself out.')
  if (person.profile.is_admin) throw refuse(409, 'Take their administrator rights away first.')
}

/** Ends their sessions; nobody finds them until they sign in again. */
function keepOut(world: World, person: Person, sanction: Omit<Sanction, 'from'>) {
  sanctionsOf(world, person).unshift({ ...sanction, from: world.now() })
  person.isAway = true
  endSessionsOf(world, person)
}

export function suspend(world: World, by: Person, person: Person, why: string, hours: number) {
  const reason = reasonIn(why)
  mayKeepOut(by, person)
  // Written as a negation so that NaN is refused, too. The bounds let through anything above 0 and
  // up to 87,600 hours.
  if (!(hours > 0 && hours <= MOST_HOURS)) throw refuse(422, 'Choose how long.')
  keepOut(world, person, { kind: 'suspension', reason, until: world.now() + hours * HOUR, by })
  audit(world, by, 'suspend_user', person, { reason, duration_hours: hours })
}

export function ban(world: World, by: Person, person: Person, why: string) {
  const reason = reasonIn(why)
  mayKeepOut(by, person)
  // Suspensions may overlap, but a second ban would add nothing to one that has no end.
  if (isOut(world, person, 'ban')) throw refuse(409, 'They are banned already.')
  keepOut(world, person, { kind: 'ban', reason, until: null, by })
  audit(world, by, 'ban_user', person, { reason })
}

export function lift(world: World, by: Person, person: Person, kind: Sanction['kind'], why?: string | null) {
  const sanctions = running(world, person, kind)
  if (!sanctions.length)
    throw refuse(409, kind === 'ban' ? 'They are not banned.' : 'They are not suspended.')
  const reason = why?.trim() || null
  // Every running sanction of this kind is lifted: with two overlapping suspensions, lifting just
  // one would still keep the person out.
  for (const sanction of sanctions) sanction.lifted = { at: world.now(), by, reason }
  audit(world, by, kind === 'ban' ? 'unban_user' : 'unsuspend_user', person, { reason })
}

/** Refuses a sign-in of somebody who is kept out. */
export function mayEnter(world: World, person: Person) {
  if (standingOf(world, person) !== 'active') throw refuse(403, { error: 'account_suspended' })
}
