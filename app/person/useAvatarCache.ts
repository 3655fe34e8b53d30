import { fetchPerson } from './api.ts'
import { photoAddress } from './photo-address.ts'

/** Lookups by profile secure id, running or done. */
const lookups = new Map<string, Promise<string | null>>()

async function look(profileSecureId: string): Promise<string | null> {
  try {
    const person = await fetchPerson(profileSecureId)
    return photoAddress(person?.primary_photo_url || person?.avatar_url) ?? null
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
