import type { FavoritePartiesReply, MyPartiesReply, NearbyRequest, Party } from '#core/records/parties.ts'
import { useApi } from '../session/useApi.ts'
import { readParty } from './page/read-party.ts'

const api = useApi()

const partiesIn = (list: unknown): Party[] =>
  Array.isArray(list) ? list.flatMap(party => readParty(party) ?? []) : []

/** Without network it fails at once: nobody wants to see tomorrow who celebrates tonight. */
export async function fetchNearby(search: NearbyRequest): Promise<Party[]> {
  const reply = await api.post<{ parties?: Party[] } | Party[] | null>('/api/party/nearby', search, {
    now: true,
  })
  return partiesIn(Array.isArray(reply) ? reply : reply?.parties)
}

export async function fetchMyParties(): Promise<{ hosted: Party[]; joined: Party[] }> {
  const reply = await api.get<MyPartiesReply | null>('/api/party/my-parties')
  return { hosted: partiesIn(reply?.hosted_parties), joined: partiesIn(reply?.invited_parties) }
}

export async function fetchFavorites(): Promise<Party[]> {
  const reply = await api.get<FavoritePartiesReply | null>('/api/party/favorites')
  return partiesIn(reply?.favorites ?? reply?.parties)
}
