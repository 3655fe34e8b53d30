import type { OwnProfile } from '#core/records/profile.ts'
import { decodeClaims, userIdOf } from '#core/session/claims.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { photoAddress } from '#web/person/avatar-address.ts'
import { storedToken } from '#web/session/tokens.ts'
import { type CurrentUser, nobody, state } from '../state.ts'

/**
 * Whether the page's person is still the one who is signed in: another tab may have signed somebody else in, or nobody
 * may be, and the browser's cookie somebody's.
 */
export const isStillHere = () => String(userIdOf(storedToken())) === String(state.currentUser.id)

/** Who reads here: the token has the id, the profile what others see. */
export function currentUser({
  profile_secure_id,
  nick_name,
  primary_photo_url,
  photos,
}: Partial<OwnProfile>): CurrentUser {
  const token = storedToken()
  const id = userIdOf(token)
  const claims = decodeClaims(token)
  if (id === null) {
    if (token) console.error('[messages] The access token cannot be read')
    return nobody
  }
  const photo = photos?.find(({ is_primary }) => is_primary) ?? photos?.[0]
  return {
    id,
    profileSecureId: profile_secure_id ?? '',
    nickname:
      nick_name || String(claims?.nickname ?? '') || localStorage.getItem(sessionKeys.nickname) || 'User',
    avatarUrl: photoAddress(primary_photo_url ?? photo?.photo_url) ?? '',
  }
}
