import { computed, ref } from 'vue'
import { becomeMatch, likes, mutual } from '#core/discovery/own-matches.ts'
import type { MatchListEntry } from '#core/records/discovery.ts'
import { underWay } from '#ui/under-way.ts'
import { useToast } from '#ui/useToast.ts'

export type Tab = 'mutual' | 'likes'
export const lists = { mutual, likes }

const chosen = ref<Tab>()
/** Until somebody chooses, the page opens where there is somebody. */
export const activeTab = computed<Tab>({
  get: () => chosen.value ?? (!mutual.value.value?.length && likes.value.value?.length ? 'likes' : 'mutual'),
  set(tab) {
    chosen.value = tab
  },
})

/** Ids of those who are being answered: without a network that takes its time. */
export const answering = underWay<string>()

/** Whoever is liked back moves to the mutual ones, also where the service doesn't speak of a match. */
async function answer(id: string, name: string) {
  chosen.value = activeTab.value
  try {
    const reply = await window.Outbox!.decide({ target_profile_secure_id: id, interaction_type: 'like' })
    becomeMatch(id)
    if (reply?.status !== 'match') return
    useToast().show(`It's a match with ${name}!`, 'success')
    activeTab.value = 'mutual'
  } catch {
    // Refused: they stay where they are.
  }
}
export async function likeBack({ profile_secure_id: id, nickname }: MatchListEntry) {
  if (id) await answering.run(id, () => answer(id, nickname || 'this person'))
}

/** Liked back before the page was opened anew, which the service hasn't heard of. */
export function takeUpAnswers(waiting: readonly MatchListEntry[] = []) {
  for (const entry of waiting)
    if (window.Outbox?.unsent(entry.profile_secure_id ?? '') === 'like') void likeBack(entry)
}
