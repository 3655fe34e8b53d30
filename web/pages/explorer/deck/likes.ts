import type { InteractionReply } from '#core/records/people.ts'
import { passGate } from '../contact/gate.ts'
import type { DiscoveryCardProfile } from '../search/card.ts'
import { modalLikedIds } from '../state.ts'
import { sendInteraction } from './api.ts'
import { showMatchCelebration } from './match.ts'

export const mayLike = () => passGate('like', 'like')

/**
 * Likes somebody. They count as liked at once, and no longer when the service didn't take the like. Returns its answer;
 * nothing where there was nothing to send, or no good answer.
 */
export async function sendLike({ id }: DiscoveryCardProfile): Promise<InteractionReply | undefined> {
  if (modalLikedIds.has(id)) return
  modalLikedIds.add(id)
  try {
    const reply = await sendInteraction(id, 'like')
    if (reply.ok) return await reply.json()
  } catch {}
  modalLikedIds.delete(id)
}

/** From a card. */
export async function handleQuickLike(card: DiscoveryCardProfile) {
  if (!mayLike()) return
  const answer = await sendLike(card)
  if (answer?.status === 'match') showMatchCelebration(card, answer.shared_interest_names)
}
