import { shallowReactive } from 'vue'
import { reading } from '#core/page/reading.ts'
import type { OwnProfile } from '#core/records/profile.ts'
import { useToast } from '#ui/useToast.ts'

/** The providers whose sign-in can be added to an account and taken away again. */
export const linkedProviders = { google: 'Google', facebook: 'Facebook' } as const
export type LinkedProvider = keyof typeof linkedProviders

/** What the page shows of the account. */
export const factsOf = (profile: Partial<OwnProfile>) => ({
  email: profile.email || '',
  emailVerified: !!profile.email_verified,
  hasPassword: profile.has_password !== false,
  phone: profile.phone || '',
  phoneVerified: !!profile.phone_verified,
  createdDate: profile.created_date || null,
  // Without a word from the backend, it counts as on.
  mfaEnabled: 'mfa_enabled' in profile ? !!profile.mfa_enabled : true,
  google: !!profile.has_google_linked,
  facebook: !!profile.has_facebook_linked,
  isVerified: !!profile.is_verified_identity,
  verifiedDate: profile.verified_date_time || null,
  verifier: profile.verification_provider || 'Sumsub',
})

export const account = shallowReactive({
  ...factsOf({ mfa_enabled: false }),
  state: 'loading' as 'loading' | 'loaded' | 'failed',
})

export async function loadAccount() {
  try {
    const profile = await window.ProfileCache?.getProfile({ forceRefresh: account.state === 'loaded' })
    if (profile) Object.assign(account, factsOf(profile))
  } catch (error) {
    console.error('[account]', error)
    useToast().show('Failed to load account data', 'error')
  }
}

/** Another device may change it while this page stands behind. */
export const ownAccount = reading(loadAccount)

/** Other pages read what has changed here. */
export function forgetProfile() {
  window.ProfileCache?.clearCache()
  ownAccount.expire()
}

/** "January 5, 2024". */
export function dayOf(time: string | null): string {
  if (!time) return 'N/A'
  return new Date(time).toLocaleDateString('en-US', { year: 'numeric', month: 'long', day: 'numeric' })
}
