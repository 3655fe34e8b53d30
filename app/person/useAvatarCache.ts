import type { PublicProfile } from '#core/records/people.ts'
import { segment } from '#core/text/segment.ts'
import { useApi } from '../session/useApi.ts'

/** Lookups by profile secure id, running or done. */
const lookups = new Map<string, Promise<string | null>>()

async function look(profileSecureId: string): Promise<string | null> {
  try {
    const path = `/api/profile/public/${segment(profileSecureId)}`
    const { primary_photo_url, avatar_url } = await useApi().get<PublicProfile>(path)
    const address = primary_photo_url || avatar_url
    return window.AvatarUtils?.resolveAvatarUrl(address) || address || null
  } catch {
    return null
  }
}

async function getAvatar(profileSecureId: string): Promise<string | null> {
  if (!profileSecureId) return null
  const running = lookups.get(profileSecureId)
  if (running) return running
  const lookup = look(profileSecureId)
  lookups.set(profileSecureId, lookup)
  const address = await lookup
  // Whoever has no photo yet may have one the next time.
  if (!address && lookups.get(profileSecureId) === lookup) lookups.delete(profileSecureId)
  return address
}

/** Without an id, all of them. */
function clearAvatar(profileSecureId?: string) {
  if (profileSecureId) lookups.delete(profileSecureId)
  else lookups.clear()
}

/** Photos of people of whom only the profile secure id is known; each profile is read once. */
export const useAvatarCache = () => ({ getAvatar, clearAvatar })
