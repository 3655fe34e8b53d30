/*
 * Saves a party with POST or takes it back with DELETE at the same address, and reads the list of
 * saved ones.
 */
import { readParties } from '#core/parties/read-party.ts'
import type { FavoritePartiesReply, Party } from '#core/records/parties.ts'
import { segment } from '#core/text/segment.ts'
import { ask } from '../ask.ts'

export const sendFavorite = (id: Party['party_id'], isWanted: boolean) =>
  ask<{ is_favorited?: unknown } | null>(isWanted ? 'POST' : 'DELETE', `/api/party/favorite/${segment(id)}`)

export async function fetchFavorites() {
  // The reply may be null, in which case `readParties` gets undefined.
  const reply = await ask<FavoritePartiesReply | null>('GET', '/api/party/favorites')
  return readParties(reply?.parties)
}
