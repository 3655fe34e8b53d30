import type { OwnProfile } from '#core/records/profile.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { avatarAddress } from '#web/person/avatar-address.ts'
import { storedToken } from '#web/session/tokens.ts'
import { hasAvatar, showName, showPerson } from './avatar.ts'
import { clearAvatarCache, restoreAvatarCache, saveAvatarCache } from './avatar-cache.ts'
import { isSignedIn, isStill, showVariant } from './session.ts'
import { updateTrustDisplay } from './trust.ts'

/** Older backends spell some fields in their own way. */
type Profile = Partial<OwnProfile> & { NickName?: string; nickname?: string; ShowOnlineStatus?: boolean }

const storedName = () => localStorage.getItem(sessionKeys.nickname)
const nameOf = (profile: Profile | null, otherwise: string) =>
  profile?.nick_name || profile?.NickName || profile?.nickname || otherwise

export function primaryPhotoUrl(profile?: Profile | null): string | null {
  if (profile?.primary_photo_url) return avatarAddress(profile.primary_photo_url)
  const photos = profile?.photos ?? []
  return avatarAddress((photos.find(photo => photo.is_primary) ?? photos[0])?.photo_url)
}

const readProfile = async (): Promise<Profile | null> =>
  (await window.ProfileCache?.getProfile({ skipAuthRedirect: true })) ?? null

export function applyOwnOnlineDotVisibility(profile: Profile) {
  const dot = document.querySelector<HTMLElement>('.elite-online-dot')
  const isShared = profile.show_online_status ?? profile.ShowOnlineStatus
  if (dot) dot.style.display = isShared === false ? 'none' : ''
}

/** The name that is known before the backend has said one. */
function provisionalName(token: string | null): string | null {
  const claims = window.AuthUtils?.decodeToken(token)
  return claims ? String(claims.nickname || storedName() || 'User') : null
}

/** Shows the person who is signed in: at once what is known, then what the backend says. */
export async function showProfile() {
  const token = storedToken()
  const isPainted = restoreAvatarCache()
  const known = provisionalName(token)
  if (known && !isPainted) showName(known)
  try {
    const profile = await readProfile()
    // Somebody signed out, or in, meanwhile.
    if (!isStill(token)) return showVariant()
    if (profile) showRead(profile, known ?? 'User')
    else if (window.ProfileCache?._refusedToken === storedToken()) endSignIn()
    else if (!isPainted) showPerson(known ?? 'User', null)
  } catch (error) {
    console.error('Error loading user profile in header:', error)
  }
}

function showRead(profile: Profile, otherwise: string) {
  const name = nameOf(profile, otherwise)
  if (name !== 'User') localStorage.setItem(sessionKeys.nickname, name)
  const photo = primaryPhotoUrl(profile)
  showPerson(name, photo)
  updateTrustDisplay(profile)
  saveAvatarCache(photo, name)
  applyOwnOnlineDotVisibility(profile)
}

/** Any other failure leaves the session alone: the backend may be back with the next page. */
function endSignIn() {
  clearAvatarCache()
  window.AuthUtils?.setStoredToken(null)
  if (window.AuthUtils) window.AuthUtils.authed = false
  showVariant()
}

export async function refreshAvatar() {
  if (!hasAvatar() || !isSignedIn()) return
  const token = storedToken()
  const profile = await readProfile()
  // Without an answer, the avatar that is known is still the best one.
  if (!isStill(token) || (!profile && restoreAvatarCache())) return
  const name = nameOf(profile, storedName() || 'User')
  const photo = primaryPhotoUrl(profile)
  showPerson(name, photo)
  saveAvatarCache(photo, name)
}

/** It may have been changed on another device. */
export async function rereadProfile() {
  if (!hasAvatar() || !isSignedIn()) return
  await window.ProfileCache?.getProfile({ forceRefresh: true, skipAuthRedirect: true })
  await refreshAvatar()
}
