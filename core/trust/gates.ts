import type { GatedFeature } from '#core/records/gates.ts'

/** Requirements that both the app and the site can name. */
export const requirementLabels = {
  email_verified: 'Email verified',
  liveness_verified: 'Liveness check',
  gov_id_verified: 'Government ID verified',
  need_1_photo: 'Profile photo',
  need_3_photos: '3 profile photos',
  profile_30_pct: 'Profile 30% complete',
  profile_50_pct: 'Profile 50% complete',
  profile_60_pct: 'Profile 60% complete',
  profile_70_pct: 'Profile 70% complete',
  trust_score_30: 'Trust score ≥ 30',
  trust_score_40: 'Trust score ≥ 40',
  trust_score_50: 'Trust score ≥ 50',
} as const

export type CommonRequirementKey = keyof typeof requirementLabels
/** `age_verified` belongs to no feature's checklist; the backend may list it as missing all the same. */
export type GateRequirementKey = CommonRequirementKey | 'age_verified'

const dates: CommonRequirementKey[] = ['gov_id_verified', 'profile_60_pct', 'trust_score_30']
const parties: CommonRequirementKey[] = ['gov_id_verified', 'profile_70_pct', 'trust_score_50']

/** What each feature asks for, in the order of the checklist. */
const requirementsOf: Record<GatedFeature, CommonRequirementKey[]> = {
  like: ['email_verified', 'need_1_photo', 'profile_30_pct'],
  message: ['liveness_verified', 'need_3_photos', 'profile_50_pct'],
  schedule_date: dates,
  accept_date: dates,
  host_party: parties,
  join_party: parties,
  go_live: ['liveness_verified', 'trust_score_40'],
}

/** The checklist of a feature; an unknown name has none. */
export const requirementKeys = (feature: string): readonly CommonRequirementKey[] =>
  Object.hasOwn(requirementsOf, feature) ? requirementsOf[feature as GatedFeature] : []

/** For whoever comes back from a requirement's page to what it was missing for, while others are still missing. */
export const STEPS_MISSING = 'Some steps are still missing to unlock this feature.'
