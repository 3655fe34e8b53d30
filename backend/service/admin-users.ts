/*
 * Gathers what administrators see of people from reports, flagged messages, sanctions and trust
 * history. The views are worked out anew on each call, so they follow changes in those sources
 * without being kept in step. The only state held here is the set of honey pots, which setHoneyPot
 * changes together with the audit entry.
 */
import type { AdminUser, AdminUserDetail, Suspension } from '#core/records/admin-users.ts'
import { refuse, slot } from '../kit.ts'
import type { Person, World } from '../world.ts'
import { audit } from './audit.ts'
import { findFlags } from './flags.ts'
import { adminView, findReports, reportsOf } from './reports.ts'
import { type Sanction, sanctionsOf, standingOf, suspendedUntil } from './sanctions.ts'
import { trustHistory } from './trust.ts'

// People as administrators see them.

const iso = (at: number | null | undefined) => (at ? new Date(at).toISOString() : null)

/**
 * A closed account stays in the world marked isGone, so finding a person is not enough; both cases
 * give the same 404.
 */
export function personOf(world: World, by: { user_id?: number; profile_secure_id?: string }): Person {
  const person = world.find(by)
  if (!person || person.isGone) throw refuse(404, 'This account is not here.')
  return person
}

/** Accounts that nobody uses: whoever tries something with one gives themselves away. */
const honeyPots = slot(
  world => new Set(['coral', 'remy', 'skye'].flatMap(nickname => world.find({ nickname }) ?? [])),
)
/**
 * A set keeps the order of adding, so reversing it puts the latest honey pot first.
 */
export const honeyPotsOf = (world: World): Person[] =>
  [...honeyPots(world)].filter(({ isGone }) => !isGone).toReversed()

export function setHoneyPot(world: World, by: Person, person: Person, enable: boolean) {
  // Asking for the state that already holds does nothing, so the audit has entries for real
  // changes only.
  if (enable === honeyPots(world).has(person)) return
  if (enable) honeyPots(world).add(person)
  else honeyPots(world).delete(person)
  audit(world, by, enable ? 'enabled_honey_pot_for' : 'disabled_honey_pot_for', person)
}

/**
 * Both counts at the end go through the reports and flags again for each person shown. A missing
 * reputation score is shown as 0.
 */
export function adminUser(world: World, person: Person): AdminUser {
  const { user_id, profile_secure_id, email, profile } = person
  return {
    user_id,
    profile_secure_id,
    nickname: profile.nick_name,
    email,
    photo_url: profile.primary_photo_url ?? null,
    created_date: profile.created_date,
    trust_tier: profile.trust_tier,
    trust_score: profile.reputation_score ?? 0,
    standing: standingOf(world, person),
    suspended_until: iso(suspendedUntil(world, person)),
    is_admin: !!profile.is_admin,
    is_honey_pot: honeyPots(world).has(person),
    pending_reports: findReports(world, { status: 'pending', about: profile_secure_id }).length,
    flagged_messages: findFlags(world, { reviewed: 'false' }).filter(({ from }) => from === person).length,
  }
}

/** By a part of their name or address, or by a whole id. */
export function findUsers(world: World, text: string): Person[] {
  const wanted = text.trim().toLowerCase()
  // Every name contains the empty text, so without this line a blank search would list everybody.
  if (!wanted) return []
  return world.people.filter(
    ({ isGone, profile, email, user_id, profile_secure_id }) =>
      !isGone &&
      (profile.nick_name.toLowerCase().includes(wanted) ||
        email.toLowerCase().includes(wanted) ||
        String(user_id) === wanted ||
        profile_secure_id === wanted),
  )
}

/** Who has reports or messages that wait for a look; those with the most of them first. */
export function flaggedUsers(world: World): Person[] {
  // A pending report weighs 2 and an unreviewed message 1: one report and one message make 3 and
  // come before two messages with 2.
  const weights = new Map<Person, number>()
  const add = (person: Person, weight: number) => weights.set(person, (weights.get(person) ?? 0) + weight)
  for (const { about } of findReports(world, { status: 'pending' })) add(about, 2)
  for (const { from } of findFlags(world, { reviewed: 'false' })) add(from, 1)
  // Sorting keeps the order of equals, and reports were added first. Somebody with one report
  // therefore stands before somebody with two messages, though both have 2.
  return [...weights]
    .filter(([{ isGone }]) => !isGone)
    .sort(([, a], [, b]) => b - a)
    .map(([person]) => person)
}

/**
 * A sanction without an end has until as null, and the three lifted fields stay null together
 * until it is lifted.
 */
const suspensionView = ({ kind, reason, from, until, by, lifted }: Sanction): Suspension => ({
  kind,
  reason,
  created_date: iso(from)!,
  until: iso(until),
  by: by?.profile.nick_name ?? null,
  lifted_date: iso(lifted?.at),
  lifted_by: lifted?.by.profile.nick_name ?? null,
  lifted_reason: lifted?.reason ?? null,
})

export function adminUserDetail(world: World, person: Person): AdminUserDetail {
  // Reports hold the person objects themselves, so the comparison is by identity, and one function
  // serves both those filed by somebody and those about them.
  const view = (which: 'by' | 'about') =>
    reportsOf(world)
      .filter(report => report[which] === person)
      .map(report => adminView(world, report))
  const user = adminUser(world, person)
  // The ban is read from the standing worked out just before, so the two cannot disagree within
  // one reply.
  return {
    ...user,
    is_permanently_banned: user.standing === 'banned',
    reports_against: view('about'),
    reports_filed: view('by'),
    trust_history: trustHistory(world, person),
    suspension_history: sanctionsOf(world, person).map(suspensionView),
  }
}
