import { type GateRequirementKey, requirementLabels } from '#core/trust/gates.ts'
import type { RouteName } from '../boot/route-table.ts'

/** One row of the checklist that opens a feature. */
export interface GateChecklistItem {
  key: string
  label: string
  /** The screen where it is done, if the app knows one. */
  action: RouteName | null
  completed: boolean
}

const labels: Record<GateRequirementKey, string> = {
  ...requirementLabels,
  age_verified: 'Confirm your age (18+)',
}

const screens: Record<GateRequirementKey, RouteName> = {
  age_verified: 'profile',
  email_verified: 'verify-email',
  liveness_verified: 'liveness',
  gov_id_verified: 'verify-id',
  need_1_photo: 'profile',
  need_3_photos: 'profile',
  profile_30_pct: 'profile',
  profile_50_pct: 'profile',
  profile_60_pct: 'profile',
  profile_70_pct: 'profile',
  trust_score_30: 'trust-center',
  trust_score_40: 'trust-center',
  trust_score_50: 'trust-center',
}

const isKnown = (key: string): key is GateRequirementKey => Object.hasOwn(labels, key)

/** What the app says of a requirement. One that it doesn't know keeps the backend's words and leads nowhere. */
export const describeRequirement = (key: string, given?: string) =>
  isKnown(key) ? { label: labels[key], action: screens[key] } : { label: given || key, action: null }
