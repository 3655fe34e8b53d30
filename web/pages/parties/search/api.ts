/*
 * Sends a search to the backend and passes the parties of its reply through `readParties`, giving
 * it undefined for a null reply.
 */
import { readParties } from '#core/parties/read-party.ts'
import type { NearbyRequest } from '#core/records/parties.ts'
import { ask } from '../ask.ts'

export async function fetchNearby(search: NearbyRequest) {
  const reply = await ask<{ parties?: unknown } | null>('POST', '/api/party/nearby', search)
  return readParties(reply?.parties)
}
