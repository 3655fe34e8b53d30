/*
 * Reads lists of parties from the backend. Each function picks its lists out of the reply and
 * hands them to readParties, also where the reply is null and there is only undefined to hand on.
 */
import { readParties } from '#core/parties/read-party.ts'
import type { FavoritePartiesReply, MyPartiesReply, NearbyRequest, Party } from '#core/records/parties.ts'
import { useApi } from '../session/useApi.ts'

const api = useApi()

/** Without network it fails at once: nobody wants to see tomorrow who celebrates tonight. */
export async function fetchNearby(search: NearbyRequest): Promise<Party[]> {
  const reply = await api.post<{ parties?: Party[] } | Party[] | null>('/api/party/nearby', search, {
    now: true,
  })
  // The reply may be the bare list or an object around it.
  return readParties(Array.isArray(reply) ? reply : reply?.parties)
}

export async function fetchMyParties(): Promise<{ hosted: Party[]; joined: Party[] }> {
  const reply = await api.get<MyPartiesReply | null>('/api/party/my-parties')
  return { hosted: readParties(reply?.hosted_parties), joined: readParties(reply?.invited_parties) }
}

export async function fetchFavorites(): Promise<Party[]> {
  const reply = await api.get<FavoritePartiesReply | null>('/api/party/favorites')
  // An empty favorites list still counts: ?? moves on to parties only for null or undefined.
  return readParties(reply?.favorites ?? reply?.parties)
}
