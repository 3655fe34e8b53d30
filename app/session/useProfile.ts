import { ref, shallowReadonly } from 'vue'
import type { OwnProfile } from '#core/records/profile.ts'
import { router } from '../boot/router.ts'
import { shallowPersonal } from './personal.ts'
import { sameSession } from './same-session.ts'

/** Replaced as a whole, never changed in place, so that whoever watches it sees every change. */
const profile = shallowPersonal<OwnProfile | null>(() => null)

async function hold(reading: Promise<OwnProfile | null>): Promise<OwnProfile | null> {
  const isSame = sameSession()
  const read = await reading
  if (!isSame()) return null
  // Nothing comes back without a network, too: what the screens show stays. A lost session empties it by itself.
  if (read) profile.value = read
  return read
}

/** The signed-in person's own profile, one for all screens. */
export function useProfile() {
  const loading = ref(false)

  async function loadProfile(force = false): Promise<OwnProfile | null> {
    const cache = window.ProfileCache
    if (!cache) return null
    if (profile.value && !force) return profile.value
    const shown = !!profile.value
    if (!shown) loading.value = true
    try {
      if (force) cache.clearCache()
      return await hold(cache.getProfile())
    } catch (error) {
      console.error('Failed to load profile:', error)
      return null
    } finally {
      if (!shown) loading.value = false
    }
  }

  /** For screens that can't be drawn without a person: leads to the sign-in when there is none. */
  async function ensureAuth(): Promise<OwnProfile | null> {
    const cache = await cacheWithin(5000)
    if (!cache) return toLogin()
    loading.value = true
    try {
      return await hold(cache.ensureAuthenticated())
    } catch {
      return toLogin()
    } finally {
      loading.value = false
    }
  }

  function clearCache() {
    window.ProfileCache?.clearCache()
    profile.value = null
  }

  /** After a change of the profile: shows what changed at once, and lets the next read ask the backend. */
  function invalidateCache(patch?: Partial<OwnProfile>) {
    window.ProfileCache?.clearCache()
    if (patch && profile.value) profile.value = { ...profile.value, ...patch }
  }

  return { profile: shallowReadonly(profile), loading, loadProfile, ensureAuth, clearCache, invalidateCache }
}

async function cacheWithin(ms: number) {
  for (let waited = 0; !window.ProfileCache && waited < ms; waited += 50)
    await new Promise(resolve => setTimeout(resolve, 50))
  return window.ProfileCache
}

function toLogin() {
  void router.push('/login')
  return null
}
