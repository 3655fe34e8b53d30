/*
 * Decides which features somebody may use and what they still have to do for the others. `RULES`
 * lists the requirements of each feature, and `missingFor` tests them against the profile unless a
 * gate set on the person decides first. `gateStatus` reports all features and `needGate` refuses a
 * single one; both ask `missingFor`, so what is shown and what is enforced agree.
 */
import type { FeatureGateStatus, GatedFeature, GateRefusal, MissingRequirement } from '#core/records/gates.ts'
import type { OwnProfile } from '#core/records/profile.ts'
import { refuse } from '../kit.ts'
import type { Person } from '../world.ts'

/**
 * The first three parts go out to the person as a missing requirement; `met` stays here and is
 * asked anew each time.
 */
type Rule = [key: string, label: string, action: string, met: (profile: OwnProfile) => boolean]

const photos = (n: number): Rule => [
  n === 1 ? 'need_1_photo' : `need_${n}_photos`,
  n === 1 ? 'Add a profile photo' : `Add ${n} profile photos`,
  'profile',
  profile => (profile.photos?.length ?? 0) >= n,
]
/**
 * `completeness` is declared further down, which works because it is called only when the rule is
 * tested, not while `RULES` is built.
 */
const complete = (percent: number): Rule => [
  `profile_${percent}_pct`,
  `Fill in ${percent}% of your profile`,
  'profile',
  profile => completeness(profile) >= percent,
]
const score = (points: number): Rule => [
  `trust_score_${points}`,
  `Reach a trust score of ${points}`,
  'trust-center',
  profile => (profile.reputation_score ?? 0) >= points,
]
const age: Rule = ['age_verified', 'Confirm your age (18+)', 'profile', profile => !!profile.age_verified]
const email: Rule = [
  'email_verified',
  'Confirm your e-mail',
  'verify-email',
  profile => !!profile.email_verified,
]
const face: Rule = [
  'liveness_verified',
  'Pass the liveness check',
  'liveness',
  profile => !!profile.liveness_verified,
]
const document: Rule = [
  'gov_id_verified',
  'Verify a government ID',
  'verify-id',
  profile => !!profile.is_verified_identity,
]

/**
 * The order within a list is the order in which missing requirements are shown. No list may be
 * empty, or a gate held closed would count as open.
 */
const RULES: Record<GatedFeature, Rule[]> = {
  like: [age, email, photos(1), complete(30)],
  message: [age, face, photos(3), complete(50)],
  schedule_date: [age, document, complete(60), score(30)],
  accept_date: [age, document, complete(60), score(30)],
  host_party: [age, document, complete(70), score(50)],
  join_party: [age, document, complete(70), score(50)],
  go_live: [age, face, score(40)],
}
const FEATURES = Object.keys(RULES) as GatedFeature[]

/** How much each part adds to a complete profile, in percent. */
const WEIGHTS: Partial<Record<keyof OwnProfile, number>> = {
  nick_name: 10,
  photos: 20,
  bio: 15,
  interests: 10,
  age: 5,
  gender: 5,
  looking_for: 10,
  career: 5,
  height: 4,
  body_type: 4,
  education_level: 4,
  relationship_status: 4,
  language: 4,
}

/**
 * 0 and false count as filled in; only null, undefined, an empty text and an empty list don't.
 */
const filled = (value: unknown) => (Array.isArray(value) ? value.length > 0 : value != null && value !== '')

/**
 * The weights add up to 100, so the sum is already a percentage; changing one means balancing
 * another. A name, photos and a bio give 10 + 20 + 15 = 45, enough for the 30 of `like` but not
 * for the 50 of `message`.
 */
export const completeness = (profile: OwnProfile): number =>
  Object.entries(WEIGHTS).reduce(
    (sum, [name, weight]) => sum + (filled(profile[name as keyof OwnProfile]) ? weight : 0),
    0,
  )

/**
 * An empty answer means that the gate is open. A gate set to true skips the rules, one set to
 * false never gives an empty answer, and one that isn't set leaves it to the rules.
 */
function missingFor({ profile, gates }: Person, feature: GatedFeature): MissingRequirement[] {
  const held = gates[`can_${feature}`]
  if (held) return []
  const open = RULES[feature].filter(([, , , met]) => !met(profile))
  // A gate that is held closed shows as for somebody who has nothing yet.
  const shown = held === false && !open.length ? RULES[feature] : open
  return shown.map(([key, label, action]) => ({ key, label, action }))
}

export function gateStatus(person: Person): FeatureGateStatus {
  const missing = Object.fromEntries(FEATURES.map(feature => [feature, missingFor(person, feature)]))
  return {
    gates: Object.fromEntries(
      FEATURES.map(feature => [`can_${feature}`, !missing[feature]?.length]),
    ) as FeatureGateStatus['gates'],
    requirements: Object.fromEntries(
      FEATURES.map(feature => [feature, { missing: missing[feature] }]),
    ) as FeatureGateStatus['requirements'],
    profile_completeness: { total_pct: completeness(person.profile) },
    verification: {
      liveness: !!person.profile.liveness_verified,
      gov_id: !!person.profile.is_verified_identity,
    },
  }
}

/** Refuses what the person has not earned yet. */
export function needGate(person: Person, gate: GatedFeature) {
  // The refusal names only the gate; what is missing for it comes from `gateStatus`.
  const detail: GateRefusal = { error: 'feature_gate_blocked', gate }
  if (missingFor(person, gate).length) throw refuse(403, detail)
}
