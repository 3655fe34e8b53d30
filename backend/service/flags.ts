/*
 * Keeps the list of suspicious messages that administrators judge. Each world's list starts with
 * samples; `screen` puts a flag in front for a risky new message, writes it to the audit log and
 * alerts the administrators. `findFlags` and `flagOf` hand out the kept objects themselves,
 * `judge` writes the verdict into them, and `moderationStats` counts from the same list.
 */
import type { ModerationFlag, ModerationStats } from '#core/records/moderation.ts'
import { refuse, slot } from '../kit.ts'
import { stoppedAt } from '../people/reports.ts'
import { picker } from '../portraits/looks.ts'
import type { Person, World } from '../world.ts'
import { audit } from './audit.ts'
import type { Kept } from './messages.ts'
import { type Risk, riskIn } from './risk.ts'

const HOUR = 3600_000
const WEEK = 7 * 24 * HOUR

interface Flag extends Pick<ModerationFlag, 'category' | 'source' | 'confidence'> {
  id: number
  from: Person
  content: string
  at: number
  verdict?: { outcome: 'confirmed' | 'false_positive'; at: number }
}

/** What was found in the messages of the last weeks, the newest first. */
const flagsOf = slot((world): Flag[] => {
  const olga = world.find({ nickname: 'olga' })!
  const pick = picker(27)
  const crowd = world.people.filter(person => person.crowd)
  // Each step goes back four hours and the draw adds one to three, so the samples come out newest
  // first and reach back at most 471 hours. The newest 35 have a verdict only by a chance of 0.2,
  // older ones always. As a flag is at least an hour old, its verdict is never in the future.
  const flags = Array.from({ length: 118 }, (_, n): Flag => {
    const category = pick.of(Object.keys(stoppedAt))
    const { source, lines } = stoppedAt[category]!
    const at = world.now() - (n * 4 + pick.number(1, 3)) * HOUR
    const content = pick.of(lines)
    // The last line of each list is harmless.
    const outcome = content === lines.at(-1) ? 'false_positive' : 'confirmed'
    return {
      id: world.newId(),
      category,
      source,
      confidence: Number(pick.between(outcome === 'confirmed' ? 0.66 : 0.5, 0.98).toFixed(2)),
      from: pick.of(crowd),
      content,
      at,
      verdict: n > 34 || pick.chance(0.2) ? { outcome, at: at + HOUR } : undefined,
    }
  })
  // The log has to tell the same story as the flags: one entry without a person for the finding,
  // and one by olga an hour later where there is a verdict.
  for (const { from, category, at, verdict } of flags) {
    audit(world, null, 'auto_flag', from, { category }, at)
    if (verdict)
      audit(world, olga, 'review_moderation_flag', from, { outcome: verdict.outcome, category }, verdict.at)
  }
  return flags
})

const categories: Record<Risk, string> = {
  financial_request: 'financial_scam',
  contact_redirect: 'social_media_redirect',
  personal_info_request: 'phone_sharing',
}

/** Looks at a message that somebody has sent, and tells administrators what it finds. */
export function screen(world: World, { from, type, content, at }: Kept) {
  // Only text is looked at, so a gift's message raises no flag. Nothing is returned or thrown on a
  // finding: the message itself is not held back here.
  const risk = type === 'text' && riskIn(content)
  if (!risk) return
  const category = categories[risk]
  // Put in front because `findFlags` keeps the order of the list, which is newest first.
  flagsOf(world).unshift({
    id: world.newId(),
    category,
    source: 'regex',
    confidence: 0.9,
    from,
    content,
    at,
  })
  audit(world, null, 'auto_flag', from, { category })
  for (const person of world.people)
    if (person.profile.is_admin)
      world.emit(person, 'moderation_alert', {
        type: 'ai_action',
        reported_user_id: from.user_id,
        action: 'message_flagged',
        reasoning: `A message looks like ${category.replaceAll('_', ' ')}.`,
        model: 'word rules',
        timestamp: new Date(at).toISOString(),
      })
}

/**
 * `content` is taken out by name so that the rest doesn't carry the message's text along. Whatever
 * else is added to `Flag` goes out through `found` unless it is taken out here too.
 */
export const flagView = ({ id, from, content: _, at, verdict, ...found }: Flag): ModerationFlag => ({
  ...found,
  flag_id: id,
  created_date: new Date(at).toISOString(),
  reviewed_by_admin: !!verdict,
  review_outcome: verdict?.outcome ?? null,
  user_id: from.user_id,
  nickname: from.profile.nick_name,
  profile_secure_id: from.profile_secure_id,
})

interface Wanted {
  category?: string
  source?: string
  reviewed?: string
}
/**
 * An absent or empty wish filters nothing. For `reviewed`, "true" picks flags with a verdict and
 * any other text those without.
 */
export const findFlags = (world: World, { category, source, reviewed }: Wanted): Flag[] =>
  flagsOf(world).filter(
    flag =>
      (!category || flag.category === category) &&
      (!source || flag.source === source) &&
      (!reviewed || !!flag.verdict === (reviewed === 'true')),
  )

export function flagOf(world: World, id: string | undefined): Flag {
  const flag = flagsOf(world).find(each => each.id === Number(id))
  if (!flag) throw refuse(404, 'This flag is no longer here.')
  return flag
}

/**
 * The outcome is checked before anything changes. Judging a flag again replaces the earlier
 * verdict and its time.
 */
export function judge(world: World, by: Person, flag: Flag, outcome: string) {
  if (outcome !== 'confirmed' && outcome !== 'false_positive')
    throw refuse(422, 'Choose a verdict from the list.')
  flag.verdict = { outcome, at: world.now() }
  audit(world, by, 'review_moderation_flag', flag.from, { outcome, category: flag.category })
}

/**
 * A share from 0 to 1: two false positives among eight judged flags give 0.25. Flags without a
 * verdict don't count, and with none judged the answer is null, as the division would give NaN.
 */
function rateOf(flags: Flag[]): number | null {
  const judged = flags.filter(({ verdict }) => verdict)
  if (!judged.length) return null
  return judged.filter(({ verdict }) => verdict!.outcome === 'false_positive').length / judged.length
}

export function moderationStats(world: World): ModerationStats {
  const then = world.now() - WEEK
  const flags = flagsOf(world)
  // Flags that were already there a week ago. One raised ten days ago and judged three days ago
  // was still open then, so it counts in `unreviewed_count_previous` but not in
  // `unreviewed_count`.
  const before = flags.filter(({ at }) => at <= then)
  return {
    false_positive_rate: rateOf(flags),
    false_positive_rate_previous: rateOf(before),
    unreviewed_count: flags.filter(({ verdict }) => !verdict).length,
    unreviewed_count_previous: before.filter(({ verdict }) => !verdict || verdict.at > then).length,
  }
}
