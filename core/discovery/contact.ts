import type { DiscoveryUserCard } from '../records/discovery.ts'

export type ContactOpenness = 'gift_to_call' | 'open_to_all' | 'calls_open' | 'messages_open' | 'match_first'

/** How somebody may be contacted. What the record doesn't say counts as open. */
export function contactOpenness(
  user: Pick<DiscoveryUserCard, 'allow_direct_call' | 'allow_direct_message' | 'call_gift_min_cents'>,
): ContactOpenness {
  if ((user.call_gift_min_cents ?? 0) > 0) return 'gift_to_call'
  const calls = user.allow_direct_call !== false
  const messages = user.allow_direct_message !== false
  if (calls && messages) return 'open_to_all'
  return calls ? 'calls_open' : messages ? 'messages_open' : 'match_first'
}
