import type { OwnProfile } from '#core/records/profile.ts'

/** Whoever is signed in; nobody while the way to the sign-in begins. Rejects where nobody can tell. */
export async function enter(): Promise<OwnProfile | null> {
  const { ProfileCache, HeaderComponent } = window
  if (!ProfileCache) {
    location.href = '/auth/login'
    return null
  }
  const profile = await ProfileCache.ensureAuthenticated()
  if (profile) await HeaderComponent?.ensureLoaded()
  else if (!ProfileCache._redirecting) throw new Error('The profile could not be read')
  return profile
}
