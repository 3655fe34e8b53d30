import { passGate } from '../contact/gate.ts'
import type { DiscoveryCardProfile } from '../search/card.ts'
import { modalLikedIds } from '../state.ts'
import { match, showMatchCelebration } from './match.ts'

export const mayLike = () => passGate('like', 'like')

/**
 * Likes somebody. They count as liked at once, and no longer when the service refuses. Returns its answer; nothing where
 * there was nothing to send, or no good answer. Without a network that takes its time: `onDelay`.
 */
export async function sendLike({ id }: DiscoveryCardProfile, onDelay?: () => void) {
  if (modalLikedIds.has(id)) return
  modalLikedIds.add(id)
  const like = { target_profile_secure_id: id, interaction_type: 'like', source: 'Explorer' } as const
  try {
    return await window.Outbox!.decide(like, onDelay)
  } catch (error) {
    modalLikedIds.delete(id)
    // The gate may have closed since the page was opened: then the way to it is shown.
    if (Object(error).status === 403 && !match.isPageLeft) void window.FeatureGates?.refresh().then(mayLike)
  }
}

/** From a card. */
export async function handleQuickLike(card: DiscoveryCardProfile) {
  if (!mayLike()) return
  const answer = await sendLike(card)
  if (answer?.status === 'match') showMatchCelebration(card, answer.shared_interest_names)
}
