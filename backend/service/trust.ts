/*
 * Changes people's trust scores and keeps the history of those changes, newest first. Passed
 * checks and verdicts all go through one function, which limits the score, sets the tier to match,
 * records the change and sends an event. Histories start out invented, worked backwards from the
 * score that a person already has, so that the newest entry ends at it.
 */
import type { TrustTier } from '#core/records/profile.ts'
import type { TrustHistoryEntry } from '#core/records/trust.ts'
import type { VerificationResult } from '#core/records/verification.ts'
import { slot } from '../kit.ts'
import { picker } from '../portraits/looks.ts'
import type { Person, World } from '../world.ts'

/**
 * Highest first, and both lookups depend on it: one takes the first band reached, the other the
 * last one not yet reached. 65 is established with trusted next at 80; 10 is at_risk with new next
 * at 20.
 */
const BANDS: [from: number, tier: TrustTier][] = [
  [80, 'trusted'],
  [60, 'established'],
  [40, 'building'],
  [20, 'new'],
]

/** The tier above that of a score, and where it begins. */
export const tierAbove = (score: number) => BANDS.findLast(([from]) => score < from)

export const tierOf = (score: number): TrustTier => BANDS.find(([from]) => score >= from)?.[1] ?? 'at_risk'

const DAY = 86_400_000

/** What brings people to a good score and to a bad one, the newest first, with about how many points. */
const ways: Record<'good' | 'bad', [reason: string, points: number][]> = {
  good: [
    ['date_feedback', 4],
    ['inactivity_decay', -2],
    ['date_feedback', 5],
    ['verification_complete', 15],
  ],
  bad: [
    ['report_received', -9],
    ['noshow', -6],
    ['verification_complete', 10],
  ],
}

/**
 * Goes back in time from the present score. From 70, a gain of about 4 with 2 picked on top means
 * that it was 64 before; a loss of about 2 with 1 on top means 67 before that.
 */
function wayOf(now: number, { profile, user_id }: Person): TrustHistoryEntry[] {
  const pick = picker(user_id)
  let new_score = profile.reputation_score ?? 0
  const way = ways[new_score < 42 ? 'bad' : 'good']
  // The time since joining is cut into equal slices, one for each entry. An offset between 0.2 and
  // 0.9 keeps each date within its own slice, so the order holds.
  const step = (now - Date.parse(profile.created_date ?? '')) / way.length
  return way.map(([change_reason, about], n) => {
    const old_score = new_score - about - Math.sign(about) * pick.number(0, 3)
    const created_date = new Date(now - (n + pick.between(0.2, 0.9)) * step).toISOString()
    const entry = { change_reason, created_date, old_score, new_score }
    // What was the score before this change is the score after the next older one, which leaves no
    // gaps.
    new_score = old_score
    return entry
  })
}

/** How people came to the score that the samples give them. */
const historyOf = slot(world => {
  const entry = (days: number, change_reason: string, old_score: number, new_score: number) => ({
    change_reason,
    created_date: new Date(world.now() - days * DAY).toISOString(),
    old_score,
    new_score,
  })
  const ana = world.find({ nickname: 'ana' })
  const past = [
    entry(0.13, 'date_feedback', 81, 84),
    entry(16, 'inactivity_decay', 82, 81),
    entry(60, 'date_feedback', 78, 82),
    entry(300, 'verification_complete', 63, 78),
  ]
  // Somebody who is neither in the crowd nor this one person has no history until their first
  // award.
  const histories = new Map<number, TrustHistoryEntry[]>(ana ? [[ana.user_id, past]] : [])
  for (const person of world.people)
    if (person.crowd) histories.set(person.user_id, wayOf(world.now(), person))
  return histories
})
/** Every change of somebody's score, newest first. */
export const trustHistory = (world: World, { user_id }: Person) => historyOf(world).get(user_id) ?? []

/** Gives or takes trust points, and tells the person. */
export function award(world: World, person: Person, points: number, reason: string) {
  const { profile } = person
  // Has to come before the score changes: invented histories are worked out from the present
  // score, and one built afterwards would already end at the new one.
  const earlier = trustHistory(world, person)
  const old_score = profile.reputation_score ?? 0
  const new_score = Math.min(100, Math.max(0, old_score + points))
  const tier = tierOf(new_score)
  const tier_crossed = tier !== tierOf(old_score)
  Object.assign(profile, { reputation_score: new_score, trust_tier: tier })
  // The difference that took effect, not the points asked for: 96 plus 15 stops at 100, a delta of
  // 4.
  const change = { delta: new_score - old_score, old_score, new_score }
  // Without a real change, nothing is recorded or sent, but the caller still gets score and tier.
  if (change.delta) {
    // Every passed check is recorded under one common reason, while the event below keeps the
    // specific one.
    const entry: TrustHistoryEntry = {
      change_reason: reason.endsWith('_verified') ? 'verification_complete' : reason,
      created_date: new Date(world.now()).toISOString(),
      old_score,
      new_score,
    }
    historyOf(world).set(person.user_id, [entry, ...earlier])
    world.emit(person, 'trust_score_changed', { ...change, reason })
  }
  return { ...change, tier, tier_crossed }
}

type CheckType = 'liveness' | 'gov_id'
const CHECKS = {
  liveness: { field: 'liveness_verified', points: 10 },
  gov_id: { field: 'is_verified_identity', points: 15 },
} as const

/** Notes that somebody passed a check; it earns its points once. */
export function confirm(world: World, person: Person, type: CheckType) {
  const { profile } = person
  const { field, points } = CHECKS[type]
  // Has to be read before the flag is set, or the check would never earn anything.
  const isFirst = !profile[field]
  if (isFirst) {
    profile[field] = true
    profile.verified_date_time = new Date(world.now()).toISOString()
    profile.verification_provider ??= 'Lumora'
  }
  return award(world, person, isFirst ? points : 0, `${type}_verified`)
}

/** Ends a review that the person doesn't wait for, and tells them wherever they are. */
export function verdict(world: World, person: Person, type: CheckType, refusedFor?: string) {
  // A refusal awards 0 points just to fill in the score and tier. On approval, the score event
  // goes out before the result, because the award happens while this object is built.
  const result: VerificationResult = {
    type,
    result: refusedFor ? 'rejected' : 'approved',
    rejection_reason: refusedFor ?? null,
    ...(refusedFor ? award(world, person, 0, type) : confirm(world, person, type)),
  }
  world.emit(person, 'verification_result', result)
}
