import { sessionKeys } from '#core/storage/session.ts'
import { showKnownPerson } from './avatar.ts'

const KEY = sessionKeys.headerAvatar
const DAY = 86_400_000

/** What the header showed last, so that the next page shows it at once. */
interface KnownAvatar {
  photoUrl: string | null
  nickname: string
  /** When it was written (ms since the epoch). */
  ts?: number
}

export function clearAvatarCache() {
  try {
    localStorage.removeItem(KEY)
  } catch {}
}

export function saveAvatarCache(photoUrl?: string | null, nickname?: string | null) {
  const known: KnownAvatar = { photoUrl: photoUrl || null, nickname: nickname || 'User', ts: Date.now() }
  try {
    localStorage.setItem(KEY, JSON.stringify(known))
  } catch {}
}

/** Tells whether there was something to show. */
export function restoreAvatarCache(): boolean {
  try {
    const known: KnownAvatar | null = JSON.parse(localStorage.getItem(KEY) ?? 'null')
    if (!known?.nickname) return false
    if (known.ts && Date.now() - known.ts > DAY) {
      clearAvatarCache()
      return false
    }
    showKnownPerson(String(known.nickname), known.photoUrl)
    return true
  } catch {
    clearAvatarCache()
    return false
  }
}
