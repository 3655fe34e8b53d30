/*
 * Supplies the words for a closed feature and for the button beside each of its requirements. Both
 * lookups fall back to general words, so a name the app doesn't know still gives readable text.
 */
import type { GatedFeature } from '#core/records/gates.ts'

const features: Record<GatedFeature, [title: string, tail: string]> = {
  like: ['Liking Profiles', 'to like and match with others'],
  message: ['Messaging', 'to send first messages'],
  schedule_date: ['Date Scheduling', 'to schedule dates'],
  accept_date: ['Accepting Dates', 'to accept date invitations'],
  host_party: ['Party Hosting', 'to host parties'],
  join_party: ['Joining Parties', 'to join parties'],
  go_live: ['Going Live', 'to host a live session'],
}

/**
 * `hasOwn` keeps inherited names such as `toString` from counting as features.
 */
export function featureWords(feature?: string | null) {
  const known = !!feature && Object.hasOwn(features, feature)
  const [title, tail] = known ? features[feature as GatedFeature] : ['This Feature', 'to use this feature']
  return { title, tail }
}

/** By the beginning of a requirement's key. */
const buttons = {
  age_verified: 'Confirm',
  need_: 'Add Photos',
  profile_: 'Complete',
  email_verified: 'Verify',
  liveness_verified: 'Verify',
  gov_id_verified: 'Verify',
  trust_score_: 'View',
}
/**
 * `profile_30_pct` begins with `profile_` and gives "Complete"; `phone_verified` matches nothing
 * and gives "Go".
 */
export const buttonWord = (key: string): string =>
  Object.entries(buttons).find(([begin]) => key.startsWith(begin))?.[1] ?? 'Go'
