/*
 * Tells for each requirement which icon and label it shows and which page settles it. The steps
 * are kept here and the labels come from the core; requirementDef joins the two for the checklist.
 */
import { type CommonRequirementKey, requirementLabels } from '#core/trust/gates.ts'

interface Step {
  icon: string
  actionLabel: string
  /**
   * Null where no page of the site can settle the step, as with the email check; the modal then
   * offers no button.
   */
  actionRoute: string | null
}

/**
 * The photo requirements differ only in the wording of their button.
 */
const photo = (actionLabel: string): Step => ({ icon: 'add_a_photo', actionLabel, actionRoute: '/profile' })
const profile: Step = { icon: 'person', actionLabel: 'Complete profile', actionRoute: '/profile' }
const score: Step = { icon: 'shield', actionLabel: 'View trust score', actionRoute: '/trust-center' }

/** Where on the site each requirement is met. */
const steps: Record<CommonRequirementKey, Step> = {
  email_verified: { icon: 'mark_email_read', actionLabel: 'Check email', actionRoute: null },
  liveness_verified: {
    icon: 'face_retouching_natural',
    actionLabel: 'Complete check',
    actionRoute: '/register/anti-deepfake-liveness-check/',
  },
  gov_id_verified: {
    icon: 'badge',
    actionLabel: 'Verify ID',
    actionRoute: '/register/official-identity-scan/',
  },
  need_1_photo: photo('Add photo'),
  need_3_photos: photo('Add photos'),
  profile_30_pct: profile,
  profile_50_pct: profile,
  profile_60_pct: profile,
  profile_70_pct: profile,
  trust_score_30: score,
  trust_score_40: score,
  trust_score_50: score,
}

/** What the site says of a requirement; one that it doesn't know goes by its key. */
export function requirementDef(key: string): Step & { label: string } {
  // An own-property check, so a key like "constructor" also gets the fallback instead of something
  // inherited.
  if (!Object.hasOwn(steps, key))
    return { label: key, icon: 'lock', actionLabel: 'Complete', actionRoute: null }
  const known = key as CommonRequirementKey
  // The cast holds because the check above has let only keys of steps through.
  return { label: requirementLabels[known], ...steps[known] }
}
