import { ref, shallowRef } from 'vue'
import { fetchHeadToHead } from '#core/games/api.ts'
import { fetchPerson } from '#core/person/api.ts'
import type { HeadToHead } from '#core/records/games.ts'
import { useHaptics } from '../../native/haptics.ts'
import type { PlayerProfile, PlayerRow } from './player-card.ts'

/** All zero without a player or an answer. */
async function between(userId: number | null): Promise<HeadToHead> {
  const reply = userId ? await fetchHeadToHead(userId).catch(() => null) : null
  return {
    your_wins: reply?.your_wins ?? 0,
    their_wins: reply?.their_wins ?? 0,
    ties: reply?.ties ?? 0,
    games: reply?.games ?? 0,
    streak: reply?.streak ?? 0,
  }
}

/** The card of one player, with what can be learned of them. */
export function usePlayerSheet() {
  const isOpen = ref(false)
  const player = shallowRef<PlayerRow | null>(null)
  const profile = shallowRef<PlayerProfile | null>(null)
  const headToHead = shallowRef<HeadToHead>()
  const isLoading = ref(false)
  /** Counts the openings: an answer about somebody else comes too late. */
  let opening = 0

  async function open(row: PlayerRow) {
    void useHaptics().impact('medium')
    const mine = ++opening
    player.value = row
    profile.value = null
    headToHead.value = undefined
    isLoading.value = isOpen.value = true
    const { profile_secure_id: id, user_id } = row
    const [person, record] = await Promise.all([
      id ? fetchPerson(id).catch(() => null) : null,
      between(user_id),
    ])
    if (mine !== opening) return
    profile.value = person
    headToHead.value = record
    isLoading.value = false
  }
  return { isOpen, player, profile, headToHead, isLoading, open }
}
