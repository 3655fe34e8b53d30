import type { MatchPeerProfile } from '#core/records/games.ts'
import { num } from '../../kit/numbers.ts'

/** What may be shown of the opponent. All of it comes from their phone, so each value is checked before it is kept. */
export interface Peer {
  name: string
  secureId: string
  userId: number
  avatarUrl: string
}

export const unknownPeer: Peer = { name: 'Opponent', secureId: '', userId: 0, avatarUrl: '' }

const text = (value: unknown) => (typeof value === 'string' ? value : '')

/** Takes over what passes; the rest stays as it was. */
export function readPeer(known: Peer, given: MatchPeerProfile): Peer {
  const secureId = text(given.profile_secure_id)
  const avatarUrl = text(given.avatar_url)
  return {
    name: given.display_name ? String(given.display_name).slice(0, 24) : known.name,
    secureId: /^[0-9a-f]{32}$/i.test(secureId) ? secureId : known.secureId,
    userId: given.user_id ? num(given.user_id) : known.userId,
    avatarUrl: /^(\/(?!\/)|https:\/\/)/.test(avatarUrl) ? avatarUrl : known.avatarUrl,
  }
}
