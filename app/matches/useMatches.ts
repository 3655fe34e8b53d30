import { reactive, ref } from 'vue'
import type { MatchListEntry } from '#core/records/discovery.ts'
import type { GatedFeature } from '#core/records/gates.ts'
import { useHaptics } from '../native/haptics.ts'
import { decide, isNews } from '../person/decisions.ts'
import { useReconnect } from '../realtime/on-reconnect.ts'
import { useSocketEvent } from '../realtime/useSocket.ts'
import { sameSession } from '../session/same-session.ts'
import { useProfile } from '../session/useProfile.ts'
import { refusedGate } from '../trust/useFeatureGates.ts'
import { fetchLikes, fetchMutual } from './api.ts'
import { celebrateOwnLike } from './celebration/celebrate.ts'
import { tellPresence } from './presence.ts'

/** Those who like the signed-in person, liked back or not yet, for as long as their screen is open. */
export function useMatches() {
  const mutual = ref<MatchListEntry[]>([])
  const likes = ref<MatchListEntry[]>([])
  const isLoading = ref(true)
  const hasFailed = ref(false)
  /** Secure ids of those whose like is being answered. */
  const answering = reactive(new Set<string>())
  /** What keeps the person from liking back. */
  const gate = ref<GatedFeature | null>(null)
  const { loadProfile } = useProfile()

  /** Counts the questions: only the newest one's answer is shown. */
  let asking = 0
  async function load() {
    const now = ++asking
    isLoading.value = true
    hasFailed.value = false
    try {
      const lists = await Promise.all([fetchMutual(), fetchLikes()])
      if (now === asking) [mutual.value, likes.value] = lists
    } catch {
      if (now === asking) hasFailed.value = true
    }
    if (now === asking) isLoading.value = false
  }

  /** Moves somebody who is liked back to the matches. */
  function becomeMatch(id: string) {
    const user = likes.value.find(each => each.profile_secure_id === id)
    if (!user) return
    const others = (list: MatchListEntry[]) => list.filter(each => each.profile_secure_id !== id)
    likes.value = others(likes.value)
    mutual.value = [user, ...others(mutual.value)]
    // An answer that is on its way may not know of this yet.
    if (isLoading.value) void load()
  }

  async function likeBack(user: MatchListEntry) {
    const id = user.profile_secure_id
    if (!id || answering.has(id)) return
    void useHaptics().notification('success')
    answering.add(id)
    const isSame = sameSession()
    try {
      await decide({ target_profile_secure_id: id, interaction_type: 'like' })
    } catch (error) {
      if (isSame()) gate.value = refusedGate(error, 'like')
      return
    } finally {
      answering.delete(id)
    }
    // Something newer was decided about them elsewhere, and is on its way.
    if (isNews(id)) return
    becomeMatch(id)
    void celebrateOwnLike(user)
  }

  /** Somebody was given a flower. */
  function countFlower(id: string) {
    const user = [...mutual.value, ...likes.value].find(each => each.profile_secure_id === id)
    if (user) user.gifts_received_count = (user.gifts_received_count ?? 0) + 1
  }

  useSocketEvent('user_status_changed', news => tellPresence([mutual.value, likes.value], news))
  void loadProfile()
  void load()
  useReconnect(() => hasFailed.value && load())

  return { mutual, likes, isLoading, hasFailed, answering, gate, load, likeBack, becomeMatch, countFlower }
}
