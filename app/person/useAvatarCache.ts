import { fetchPerson } from '#core/person/api.ts'
import { shallowPersonal } from '../session/personal.ts'
import { photoAddress } from './photo-address.ts'

/** Lookups by profile secure id, running or done. */
const lookups = shallowPersonal(() => new Map<string, Promise<string | null>>())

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
  const running = lookups.value.get(profileSecureId)
  if (running) return running
  const lookup = look(profileSecureId)
  lookups.value.set(profileSecureId, lookup)
  const address = await lookup
  // Whoever has no photo yet may have one the next time.
  if (!address && lookups.value.get(profileSecureId) === lookup) lookups.value.delete(profileSecureId)
  return address
}

/** Without an id, all of them. */
function clearAvatar(profileSecureId?: string) {
  if (profileSecureId) lookups.value.delete(profileSecureId)
  else lookups.value.clear()
}

/** Photos of people of whom only the profile secure id is known; each profile is read once. */
export const useAvatarCache = () => ({ getAvatar, clearAvatar })
