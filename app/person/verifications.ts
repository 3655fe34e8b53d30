import type { VerificationBadges } from '#core/records/people.ts'

/** What the service checks about somebody, in the order in which profiles show it. */
export const verifications: { badge: keyof VerificationBadges; label: string; icon: string }[] = [
  { badge: 'email', label: 'Email', icon: 'mail' },
  { badge: 'phone', label: 'Phone', icon: 'call' },
  { badge: 'liveness', label: 'Liveness', icon: 'face' },
  { badge: 'gov_id', label: 'Gov ID', icon: 'verified_user' },
]
