/*
 * Sends what the party form needs through `ask`: the party itself, its media and the gifts to
 * choose from.
 */
import type { Party, PartyCreateRequest, PartyGiftItem } from '#core/records/parties.ts'
import { segment } from '#core/text/segment.ts'
import { ask } from '../ask.ts'

type PartyId = Party['party_id']

/** The new party's id, where the reply has one. */
export async function createParty(party: PartyCreateRequest): Promise<number | undefined> {
  const reply = await ask<{ party_id?: number; id?: number } | null>('POST', '/api/party/create', party)
  // A missing, zero or unreadable id gives undefined, so a caller can't count on one even after
  // success.
  return Number(reply?.party_id || reply?.id) || undefined
}
/**
 * `party_id` is spread last, so it wins over one within `party`.
 */
export const updateParty = (party_id: PartyId, party: PartyCreateRequest) =>
  ask('PUT', '/api/party/update', { ...party, party_id })

export function addMedia(id: PartyId, file: File, media_type: 'image' | 'video', isPrimary: boolean) {
  const form = new FormData()
  form.set('file', file)
  form.set('media_type', media_type)
  // Form fields are text: the flag travels as 'true' or 'false'.
  form.set('is_primary', String(isPrimary))
  return ask('POST', `/api/party/${segment(id)}/media`, form)
}

/** The gifts that a party can ask for. */
export async function fetchGiftItems(): Promise<PartyGiftItem[]> {
  const reply = await ask<{ success?: boolean; items?: PartyGiftItem[] } | null>(
    'GET',
    '/api/party/virtual-items',
  )
  // Throwing keeps a bad reply apart from a list that is really empty.
  if (!reply?.success || !Array.isArray(reply.items)) throw new Error('The reply holds no gifts')
  return reply.items.filter(item => item?.virtual_item_id)
}
