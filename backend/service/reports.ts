/*
 * Keeps the reports that people make about each other, from filing to verdict. One list per world,
 * newest first, is shared by everything here: it starts out with samples, filing puts a report at
 * its front and alerts the administrators, and deciding changes the stored object in place.
 * Reading filters that list and flattens an entry into the fields that administrators see. A
 * status may come in the spelling of either queue, so filtering and deciding both reduce it to one
 * of three outcomes first.
 */
import type { AdminReport, ReportStatus } from '#core/records/moderation.ts'
import type { ReportType, UserReport } from '#core/records/reports.ts'
import { refuse, slot } from '../kit.ts'
import { complaints, verdicts } from '../people/reports.ts'
import { picker } from '../portraits/looks.ts'
import type { Person, World } from '../world.ts'
import { audit } from './audit.ts'
import { standingOf } from './sanctions.ts'

/**
 * The keys of the sample complaints double as the list of reasons that a new report may give, so a
 * reason without sample texts is refused.
 */
const TYPES = Object.keys(complaints) as ReportType[]
const HOUR = 3600_000
/** By what name the log of all that administrators do keeps each outcome. */
const actions: Record<string, string> = {
  pending: 'update_report',
  dismissed: 'dismiss_report',
  action_taken: 'action_taken',
}

/**
 * Holds the two people themselves rather than their ids, so that names, photos and standing are
 * read afresh whenever an administrator looks.
 */
export interface Report extends Pick<UserReport, 'report_type' | 'description' | 'evidence_urls'> {
  report_id: number
  by: Person
  about: Person
  status: ReportStatus
  at: number
  /**
   * Absent while the report waits. `by` is null in a sample verdict when nobody is called olga.
   */
  decided?: { by: Person | null; at: number; note: string | null }
}

/** What the crowd has reported in the last weeks. A few people turn up again and again. */
function samples(world: World): Report[] {
  const pick = picker(26)
  const crowd = world.people.filter(person => person.crowd)
  const [ana, jonas] = [world.find({ nickname: 'ana' }), world.find({ nickname: 'jonas' })]
  const olga = world.find({ nickname: 'olga' }) ?? null
  const known = [...pick.order(crowd).slice(0, 9), ...(jonas ? [jonas] : [])]
  const reports = Array.from({ length: 64 }, (_, n): Report => {
    const about = pick.of(pick.chance(0.6) ? known : crowd)
    const report_type = pick.of(TYPES)
    // Each step goes 5 hours further back, plus 1 to 4: n = 0 lies 1 to 4 hours ago, n = 1 lies 6
    // to 9. These spans don't overlap, which leaves the list newest first without sorting.
    const at = world.now() - (n * 5 + pick.number(1, 4)) * HOUR
    // The newest wait, and now and then an older one that nobody dared to decide.
    const status: ReportStatus =
      n < 26 || pick.chance(0.1) ? 'pending' : pick.of(['dismissed', 'action_taken'] as const)
    const later = at + pick.number(2, 30) * HOUR
    return {
      report_id: world.newId(),
      by: pick.of(crowd.filter(person => person !== about)),
      about,
      report_type,
      description: pick.of(complaints[report_type]),
      evidence_urls: null,
      status,
      at,
      decided:
        status === 'dismissed' || status === 'action_taken'
          ? { by: olga, at: Math.min(later, world.now()), note: pick.of(verdicts[status]) }
          : undefined,
    }
  })
  for (const { status, report_type: category, about, decided } of reports)
    if (decided) audit(world, decided.by, actions[status]!, about, { outcome: status, category }, decided.at)
  // Twenty minutes old and so newer than the samples above, it has to go to the front. It is
  // pending, so it needs no entry in the audit log.
  if (ana && jonas)
    reports.unshift({
      report_id: world.newId(),
      by: ana,
      about: jonas,
      report_type: 'Scam',
      description:
        'Two messages, and already I should write to him on WhatsApp. He has not read a word of my profile.',
      evidence_urls: null,
      status: 'pending',
      at: world.now() - HOUR / 3,
    })
  return reports
}

/** The newest first. */
export const reportsOf = slot(samples)

export function report(world: World, by: Person, request: UserReport): Report {
  const { reported_user_id, reported_profile_secure_id, ...words } = request
  const about = reported_user_id
    ? world.find({ user_id: reported_user_id })
    : world.find({ profile_secure_id: reported_profile_secure_id })
  // The declared type doesn't bind what a client sends, so the reason is checked at run time. The
  // three refusals come before the list is touched and leave nothing behind.
  if (!TYPES.includes(words.report_type)) throw refuse(422, 'Choose a reason from the list.')
  if (!about) throw refuse(404, 'This person is no longer here.')
  if (about === by) throw refuse(400, 'You cannot report yourself.')
  const kept: Report = { report_id: world.newId(), by, about, status: 'pending', at: world.now(), ...words }
  reportsOf(world).unshift(kept)
  for (const person of world.people)
    if (person.profile.is_admin)
      world.emit(person, 'moderation_alert', {
        type: 'new_report',
        report_id: kept.report_id,
        reporter_nickname: by.profile.nick_name,
        reported_nickname: about.profile.nick_name,
        report_type: kept.report_type,
        timestamp: iso(kept.at),
      })
  return kept
}

const iso = (at: number) => new Date(at).toISOString()

/** A report as administrators read it. */
export function adminView(world: World, { by, about, at, decided, ...words }: Report): AdminReport {
  // Both counts include this report and disregard outcomes: somebody with one pending and two
  // dismissed reports shows a report_count of 3.
  const all = reportsOf(world)
  return {
    ...words,
    created_date: iso(at),
    report_count: all.filter(each => each.about === about).length,
    reported_user_id: about.user_id,
    reported_profile_secure_id: about.profile_secure_id,
    reported_nickname: about.profile.nick_name,
    reported_photo_url: about.profile.primary_photo_url ?? null,
    reported_trust_tier: about.profile.trust_tier,
    reported_since: about.profile.created_date,
    reported_standing: standingOf(world, about),
    reporter_user_id: by.user_id,
    reporter_profile_secure_id: by.profile_secure_id,
    reporter_nickname: by.profile.nick_name,
    reporter_count: all.filter(each => each.by === by).length,
    reviewed_by: decided?.by?.profile.nick_name ?? null,
    reviewed_date: decided ? iso(decided.at) : null,
    admin_note: decided?.note ?? null,
  }
}

/** The same outcome by the names of both queues. */
const alike: Record<string, ReportStatus[]> = {
  pending: ['pending'],
  dismissed: ['dismissed', 'reviewed_dismissed'],
  action_taken: ['action_taken', 'actioned', 'reviewed_actioned'],
}
/**
 * Gives the common name for a status of either queue: 'reviewed_actioned' and 'actioned' both
 * become 'action_taken'. An unknown status gives undefined, which `decide` refuses.
 */
const outcomeOf = (status: string) =>
  Object.keys(alike).find(name => alike[name]!.some(one => one === status))

interface Wanted {
  status?: string
  report_type?: string
  about?: string
}
/**
 * A filter that is absent or empty lets everything through. Statuses are compared by outcome, so
 * asking for 'dismissed' also finds a report stored as 'reviewed_dismissed'.
 */
export const findReports = (world: World, { status, report_type, about }: Wanted): Report[] =>
  reportsOf(world).filter(
    each =>
      (!status || outcomeOf(each.status) === outcomeOf(status)) &&
      (!report_type || each.report_type === report_type) &&
      (!about || each.about.profile_secure_id === about),
  )

export function decide(
  world: World,
  by: Person,
  id: string | undefined,
  status: string,
  note?: string | null,
) {
  // A missing id becomes NaN, which equals no number, so it ends in the same 404 as an unknown
  // one.
  const found = reportsOf(world).find(({ report_id }) => report_id === Number(id))
  if (!found) throw refuse(404, 'This report is no longer here.')
  const outcome = outcomeOf(status)
  if (!outcome) throw refuse(422, 'Choose an outcome from the list.')
  // The status is stored in the spelling that came in, while the action in the audit log is looked
  // up by outcome, because `actions` knows just the three common names.
  found.status = status as ReportStatus
  // Going back to pending wipes the earlier verdict, its note included. A note of nothing but
  // spaces is kept as null.
  found.decided = outcome === 'pending' ? undefined : { by, at: world.now(), note: note?.trim() || null }
  audit(world, by, actions[outcome]!, found.about, { outcome: status, category: found.report_type })
  if (outcome !== 'pending')
    world.emit(found.by, 'report_outcome', {
      message:
        outcome === 'dismissed'
          ? 'We read your report and found no broken rule. You can still block this person.'
          : 'We read your report and acted on it. Thank you.',
    })
  return found
}
