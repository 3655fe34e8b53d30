/*
 * Carries the party editor's requests to the backend: reads the gift items, creates a party and
 * updates one. Replies are narrowed here, so callers get a plain list or id.
 */
import type { Party, PartyCreateRequest, PartyGiftItem } from '#core/records/parties.ts'
import { useApi } from '../../session/useApi.ts'

const api = useApi()

/** The gifts that a party can ask for. */
export async function fetchGiftItems(): Promise<PartyGiftItem[]> {
  const reply = await api.get<{ items?: PartyGiftItem[] } | PartyGiftItem[] | null>(
    '/api/party/virtual-items',
  )
  const items = Array.isArray(reply) ? reply : reply?.items
  // Drops null entries and those whose virtual_item_id is missing or 0.
  return Array.isArray(items) ? items.filter(item => item?.virtual_item_id) : []
}

/** The new party's id, where the reply has one. */
export async function createParty(party: PartyCreateRequest): Promise<number | undefined> {
  const reply = await api.post<{ party_id?: number; id?: number } | null>('/api/party/create', party)
  // Without a usable id, Number gives NaN or 0, and both become undefined.
  return Number(reply?.party_id || reply?.id) || undefined
}
/**
 * party_id stands after the spread, so it wins over one inside the party.
 */
export const updateParty = (party_id: Party['party_id'], party: PartyCreateRequest) =>
  api.put('/api/party/update', { ...party, party_id })
