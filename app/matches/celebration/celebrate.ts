/*
 * Turns the news that two people like each other into a call of showCelebration, whether it comes
 * as an event or as the answer to the person's own like. Both ways ask isNewMatch, so a match that
 * becomes known by both within ten seconds is shown once. Both also give up when the session has
 * changed while the own photo was awaited. An event is held back by afterPlay and afterTyping,
 * whereas the answer to an own like shows at once.
 */
import { afterTyping } from '#core/page/after-typing.ts'
import { afterPlay } from '#core/page/playing.ts'
import type { DiscoveryUserCard } from '#core/records/discovery.ts'
import type { MutualMatch, UserLikedYou } from '#core/records/notifications.ts'
import { sameSession } from '../../session/same-session.ts'
import { useProfile } from '../../session/useProfile.ts'
import { useSound } from '../../settings/useSound.ts'
import { isNewMatch } from './once-a-match.ts'
import { useMatchCelebration } from './useMatchCelebration.ts'

export async function ownPhoto(): Promise<string | null> {
  try {
    // What the screens hold needs no network, which would keep the match waiting.
    const me = useProfile().profile.value ?? (await window.ProfileCache?.getProfile())
    return me?.primary_photo_url || me?.photo_url || null
  } catch {
    return null
  }
}

/** Two people like each other: tells so over whatever screen is open. */
export async function celebrateMatch(match: MutualMatch): Promise<void> {
  void useSound().playMatchSound()
  const theirId = match.matched_user_secure_id || match.matched_user_id
  if (!theirId) return
  const isSame = sameSession()
  const myPhoto = match.my_photo || (await ownPhoto())
  // The session comes first because isNewMatch records the match as it answers; one from an ended
  // session must not be remembered.
  if (!isSame() || !isNewMatch(theirId, 'event')) return
  const show = () =>
    useMatchCelebration().showCelebration({
      theirId,
      theirName: match.matched_user_name,
      theirPhoto: match.matched_user_photo,
      myPhoto,
    })
  afterPlay(() => afterTyping(show))
}

/** The service has answered the person's own like with a match. */
export async function celebrateOwnLike(
  user: Pick<DiscoveryUserCard, 'nickname' | 'profile_secure_id' | 'profile_photo' | 'photos'>,
): Promise<void> {
  const theirId = user.profile_secure_id ?? ''
  // Recorded before the photo is awaited, so that an event arriving during that wait is already
  // turned away.
  if (!isNewMatch(theirId, 'own-like')) return
  const isSame = sameSession()
  const myPhoto = await ownPhoto()
  if (!isSame()) return
  const first = user.photos?.[0]
  useMatchCelebration().showCelebration({
    theirId,
    theirName: user.nickname || 'Someone',
    theirPhoto: user.profile_photo || (typeof first === 'string' ? first : first?.photo_url),
    myPhoto,
    isOwnLike: true,
  })
}

/**
 * Goes the way of a match event, but brings no my_photo, so ownPhoto has to find one.
 */
export function celebrateLike(like: UserLikedYou): void {
  if (like.is_mutual === true)
    void celebrateMatch({
      matched_user_id: like.liker_id,
      matched_user_secure_id: like.liker_profile_secure_id,
      matched_user_name: like.liker_name,
      matched_user_photo: like.liker_photo,
    })
}
