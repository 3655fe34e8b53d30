import { ref, shallowRef, watch } from 'vue'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { fetchLikeState, fetchPerson } from '#core/person/api.ts'
import type { GatedFeature } from '#core/records/gates.ts'
import type { LikeState, PublicProfile } from '#core/records/people.ts'
import { useToast } from '#ui/useToast.ts'
import { celebrateOwnLike } from '../../matches/celebration/celebrate.ts'
import { decide } from '../../person/decisions.ts'
import { sameSession } from '../../session/same-session.ts'
import { friendlyError } from '../../session/useApi.ts'
import { refusedGate } from '../../trust/useFeatureGates.ts'

const STRANGERS: LikeState = { has_liked: false, is_match: false }

interface Options {
  /** Whose profile is open, if any. */
  openId: () => string | undefined
  liveSessionId: () => number
  /** What they are called as far as the room knows. */
  name?: () => string | null | undefined
  /** The sheet that is still open has done its work. */
  onMatch: () => void
}

/** Who hosts a stream, and whether the signed-in person likes them. Read anew at each opening. */
export function useHostProfile({ openId, liveSessionId, name, onMatch }: Options) {
  const { show } = useToast()
  const profile = shallowRef<PublicProfile | null>(null)
  const likes = shallowRef(STRANGERS)
  const isLoading = ref(false)
  const isSending = ref(false)
  /** The closed gate that kept somebody from liking. */
  const gate = ref<GatedFeature | null>(null)

  async function load() {
    const id = openId()
    if (!id) return
    isLoading.value = true
    profile.value = null
    likes.value = STRANGERS
    const [person, state] = await Promise.allSettled([fetchPerson(id), fetchLikeState(id)])
    if (id !== openId()) return
    if (person.status === 'fulfilled') profile.value = person.value
    if (state.status === 'fulfilled' && state.value && !likes.value.has_liked) likes.value = state.value
    isLoading.value = false
  }
  watch(openId, load, { immediate: true })

  async function like() {
    const id = openId()
    if (!id || isSending.value) return
    isSending.value = true
    const isHere = () => id === openId()
    const person = profile.value
    const roomName = name?.()
    const isSame = sameSession()
    let isTold = false
    function tellLiked(delay?: unknown) {
      if (isTold) return
      isTold = true
      isSending.value = false
      if (isHere()) likes.value = { ...likes.value, has_liked: true }
      // Too many likes at once: it goes out when the server takes them again.
      if ((delay as ApiErrorShape | undefined)?.status === 429) show('Your like is on its way', 'info')
      else show('Liked', 'success')
    }
    try {
      const reply = await decide(
        {
          target_profile_secure_id: id,
          interaction_type: 'like',
          source: 'Live',
          source_context_id: liveSessionId(),
        },
        // It is kept: the network is missing, or the backend wants a pause.
        tellLiked,
      )
      if (reply?.status !== 'match') tellLiked()
      else {
        // Wherever the person has gone on to meanwhile.
        void celebrateOwnLike({
          nickname: reply.target_nickname || person?.nick_name || roomName || '',
          profile_secure_id: id,
          profile_photo: person?.primary_photo_url,
        })
        if (isHere()) onMatch()
      }
    } catch (error) {
      if (!isSame()) return
      if (isHere()) {
        likes.value = { ...likes.value, has_liked: false }
        gate.value = refusedGate(error, 'like')
        if (gate.value) return
      }
      show(friendlyError(error, 'Could not send like'), 'error')
    } finally {
      isSending.value = false
    }
  }
  return { profile, likes, isLoading, isSending, gate, load, like }
}
