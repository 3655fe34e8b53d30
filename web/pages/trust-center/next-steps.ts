/*
 * Works out what a person can do next for their trust score. One side asks the feature gates what
 * is still missing and leads to where a requirement is met; the other ranks general advice by how
 * much score it could still bring.
 */
import type { GatedFeature, MissingRequirement } from '#core/records/gates.ts'
import { gainOf, type OwnScore, type ScorePart } from '#core/trust/own-score.ts'
import { goTo } from '#web/navigation/go-to.ts'
import { goToVerify } from './verification.ts'

/**
 * The order counts: it is that of the rows shown, and nextSteps() collects requirements in it.
 */
const features: { feature: GatedFeature; label: string; icon: string }[] = [
  { feature: 'like', label: 'Like Profiles', icon: 'favorite' },
  { feature: 'message', label: 'Send Messages', icon: 'chat' },
  { feature: 'schedule_date', label: 'Schedule Dates', icon: 'calendar_month' },
  { feature: 'host_party', label: 'Host / Join Parties', icon: 'celebration' },
]
const missingFor = (feature: GatedFeature) => window.FeatureGates?.missingFor(feature) ?? []

/**
 * Without the feature gates, each feature is shown as open with nothing missing. The gates are
 * asked anew on each call.
 */
export const featureUnlockStatus = () =>
  features.map(row => ({
    ...row,
    unlocked: window.FeatureGates?.canDo(row.feature) ?? true,
    missing: missingFor(row.feature).length,
  }))

/** What would open the features, each requirement once. */
export function nextSteps(): MissingRequirement[] {
  // A Map keeps the order of insertion, so a requirement that several features share stays where
  // the first of them put it.
  const steps = new Map<string, MissingRequirement>()
  for (const { feature } of features)
    for (const step of missingFor(feature)) if (!steps.has(step.key)) steps.set(step.key, step)
  return [...steps.values()]
}

/**
 * Keyed by requirement; one that isn't listed here gets the lock.
 */
const icons: Record<string, string> = {
  liveness_verified: 'face_retouching_natural',
  gov_id_verified: 'badge',
  need_1_photo: 'add_a_photo',
  need_3_photos: 'add_a_photo',
  email_verified: 'mark_email_read',
  profile_30_pct: 'person',
  profile_50_pct: 'person',
  profile_60_pct: 'person',
  profile_70_pct: 'person',
  trust_score_30: 'shield',
  trust_score_50: 'shield',
}
/**
 * hasOwn keeps a key such as "constructor" from finding something that each object inherits.
 */
export const getReqIcon = (key: string): string => (Object.hasOwn(icons, key) && icons[key]) || 'lock'

/** The site's pages for the places that the backend names as the app does. */
const checks: Record<string, string> = {
  'verify-email': 'verify-email',
  liveness: 'anti-deepfake-liveness-check',
  'verify-id': 'official-identity-scan',
}

/** Goes to where a requirement is met. `stay` is for what this page itself is about. */
export function followStep({ action }: MissingRequirement, stay: () => void) {
  // One slash at either end is ignored, so "/trust-center/" and "trust-center" both stay here, as
  // does a step without an action. This must come before the test for a leading slash, which would
  // load the page again.
  if (!action || action.replace(/^\/|\/$/g, '') === 'trust-center') return stay()
  if (action.startsWith('/')) {
    // A name listed in `checks` goes to its verification page, so "liveness" leads to
    // "anti-deepfake-liveness-check"; other names go to goTo() as they are.
    if (window.NavigationUtils?.isSafeRedirectUrl?.(action) ?? true) goTo(action)
  } else if (Object.hasOwn(checks, action)) goToVerify(checks[action]!)
  else goTo(action)
}

interface Improvement {
  /**
   * Ties the advice to the part of the score whose possible gain decides whether and where it is
   * shown.
   */
  key: ScorePart
  label: string
  desc: string
  icon: string
}
/**
 * Sorting is stable, so advice with equal gains keeps this order. Gains of 4, 0 and 9 for the
 * first three would put the third before the first and drop the second.
 */
const improvements: Improvement[] = [
  {
    key: 'verification',
    label: 'Complete verifications',
    desc: 'Verify email, phone, liveness, and government ID. Free to complete — no payment required.',
    icon: 'verified_user',
  },
  {
    key: 'community',
    label: 'Go on dates & host events',
    desc: 'Attend scheduled dates and get rated. Host parties to earn party host points.',
    icon: 'favorite',
  },
  {
    key: 'behavior',
    label: 'Be responsive & reliable',
    desc: 'Reply to messages, show up to scheduled dates, never ghost.',
    icon: 'forum',
  },
  {
    key: 'maturity',
    label: 'Complete your profile',
    desc: 'Add photos, bio, and career details. Score also grows automatically over time.',
    icon: 'person',
  },
  {
    key: 'spotlight',
    label: 'Host live sessions',
    desc: 'Go live and earn trust points for stream time and video calls during sessions.',
    icon: 'live_tv',
  },
]

/** What can still raise the score, the biggest gain first. */
export const improvementSteps = (own: OwnScore) =>
  improvements
    .map(step => ({ ...step, gain: gainOf(own, step.key) }))
    .filter(({ gain }) => gain > 0)
    .sort((a, b) => b.gain - a.gain)
