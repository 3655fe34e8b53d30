import { onScopeDispose, ref, shallowRef } from 'vue'
import { fetchPerson } from '#core/person/api.ts'
import type { GatedFeature } from '#core/records/gates.ts'
import type { LikeState, PublicProfile } from '#core/records/people.ts'
import type { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../native/haptics.ts'
import { whoIsHere } from '../session/who-is-here.ts'
import { refusedGate } from '../trust/useFeatureGates.ts'
import { decide, likeStateOf } from './decisions.ts'

/** Another person's profile, and how the signed-in person and they stand. */
export type SheetUser = PublicProfile & LikeState

/** Somebody to like. The object that is given remembers the like. */
type Likeable = Pick<PublicProfile, 'profile_secure_id'> &
  Partial<Pick<SheetUser, 'nickname' | 'nick_name' | 'has_liked'>>

/**
 * The profile behind a name or an avatar. Every caller has its own; without a toast it says nothing. `openGate` shows what
 * is missing for a like.
 */
export function useProfileSheet(
  toast?: Pick<ReturnType<typeof useToast>, 'show'>,
  openGate?: (closed: { feature: GatedFeature }) => void,
) {
  const sheetUser = shallowRef<SheetUser | null>(null)
  const sheetLoading = ref(false)
  /** Counts what was opened and closed: a late answer to something older changes nothing. */
  let generation = 0

  async function openProfileSheet(profileSecureId: string) {
    if (!profileSecureId) return
    const asking = ++generation
    sheetLoading.value = true
    const likes = likeStateOf(profileSecureId)
    const [profile] = await Promise.allSettled([fetchPerson(profileSecureId), likes.read()])
    if (asking !== generation) return
    sheetLoading.value = false
    const person = profile.status === 'fulfilled' ? profile.value : null
    if (!person) {
      toast?.show('Could not load profile. Please try again.', 'error')
      return
    }
    sheetUser.value = {
      ...person,
      nickname: person.nickname || person.nick_name,
      profile_photo: person.profile_photo || person.primary_photo_url,
      has_liked: !!likes.value.value?.has_liked,
      is_match: !!likes.value.value?.is_match,
    }
  }

  function closeProfileSheet() {
    generation++
    sheetUser.value = null
    sheetLoading.value = false
  }
  onScopeDispose(closeProfileSheet, true)

  /** Resolves with whether the like holds. */
  async function likeProfile(user: Likeable): Promise<boolean> {
    const name = user.nickname || user.nick_name || 'them'
    closeProfileSheet()
    if (user.has_liked) {
      toast?.show(`You already liked ${name} 💕`, 'info')
      return false
    }
    const person = whoIsHere()
    const like = { target_profile_secure_id: user.profile_secure_id, interaction_type: 'like' } as const
    // One that waits for the network, or for a backend in trouble, isn't lost.
    const failure = await new Promise<unknown>(done => {
      decide(like, () => done(null)).then(() => done(null), done)
    })
    const isSent = !failure
    if (isSent) user.has_liked = true
    // It fails with a sign-out, too: that is nothing for the sign-in screen.
    if (person !== whoIsHere()) return isSent
    void useHaptics().notification(isSent ? 'success' : 'error')
    const feature = openGate && refusedGate(failure, 'like')
    if (feature) openGate({ feature })
    else if (isSent) toast?.show(`You liked ${name} 💕`, 'success')
    else toast?.show('Could not send like. Please try again.', 'error')
    return isSent
  }

  return { sheetUser, sheetLoading, openProfileSheet, closeProfileSheet, likeProfile }
}
