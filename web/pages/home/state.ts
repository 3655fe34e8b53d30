/*
 * Holds one greeting for the whole page: greet copies a profile into the shared reactive state and
 * marks it as known.
 */
import { reactive } from 'vue'
import type { OwnProfile } from '#core/records/profile.ts'
import { photoAddress } from '#web/person/avatar-address.ts'

/** Who is greeted. */
export const state = reactive({
  /** Nobody is greeted before it is known who they are. */
  isKnown: false,
  userNickname: 'User',
  userAvatar: null as string | null,
  securityStatus: 'Verified' as 'Verified' | 'Pending Verification',
  welcomeMessage: 'Your universe is expanding. Start exploring to find meaningful connections!',
})

export function greet(profile: OwnProfile) {
  // A profile without a nickname leaves the name that is already there.
  state.userNickname = profile.nick_name || state.userNickname
  state.securityStatus = profile.is_verified_identity === true ? 'Verified' : 'Pending Verification'
  if (profile.bio && profile.age)
    state.welcomeMessage = 'Your universe is expanding. You have new matches waiting for a connection today.'
  const photos = profile.photos ?? []
  // Without a photo marked as primary the first one serves; primary_photo_url goes before both.
  const photo = photos.find(({ is_primary }) => is_primary) ?? photos[0]
  state.userAvatar = photoAddress(profile.primary_photo_url || photo?.photo_url)
  state.isKnown = true
}
