/*
 * Turns what a person does with a party into requests to the service, all through one shared
 * `api`. Ids in an address go through `segment`, while those in a body are sent as they are. Lists
 * pass through `listIn` and files through `formOf`; other replies are mostly handed on unchecked.
 * Nothing is caught here, so a failed request rejects at the caller.
 */
import { readParty } from '#core/parties/read-party.ts'
import type {
  Party,
  PartyBroadcastReply,
  PartyCheckinReply,
  PartyInvitationReply,
  PartyJoinReply,
  PartyJoinRequest,
  PartyPhoto,
  PartyStory,
} from '#core/records/parties.ts'
import { segment } from '#core/text/segment.ts'
import { useApi } from '../../session/useApi.ts'

const api = useApi()

type PartyId = Party['party_id']
const at = (id: PartyId, rest: string) => `/api/party/${segment(id)}/${rest}`

/** A reply without the list, or of another shape, is an empty one. */
function listIn<T>(reply: unknown, name: string): T[] {
  // `Object` turns null into an empty object, so a missing reply can be read too: `{ stories: null
  // }` and null both give []. The entries themselves aren't checked.
  const list = Object(reply)[name]
  return Array.isArray(list) ? list : []
}
function formOf(fields: Record<string, string | File>): FormData {
  const form = new FormData()
  for (const [name, value] of Object.entries(fields)) form.set(name, value)
  return form
}

/** Nothing where the reply holds no party. */
export const fetchParty = async (party_id: PartyId) =>
  readParty(await api.post('/api/party/details', { party_id }))

export async function askToJoin(party_id: PartyId) {
  const reply = await api.post<PartyJoinReply | PartyJoinReply['request'] | null>('/api/party/join-request', {
    party_id,
  })
  // The request comes either wrapped or bare: `{ request: { status: 'waitlist' } }` and `{ status:
  // 'waitlist' }` give the same result. A null reply gives an empty object, so callers can't count
  // on a status.
  return Object('request' in Object(reply) ? Object(reply).request : reply) as Partial<
    PartyJoinReply['request']
  >
}
export const payEntryGift = (party_id: PartyId) => api.post('/api/party/pay-entry-gift', { party_id })
export const leaveParty = (id: PartyId) => api.post(`/api/party/leave/${segment(id)}`)

/**
 * One address for both: POST adds the party, DELETE takes it away.
 */
const favourite = (id: PartyId) => `/api/party/favorite/${segment(id)}`
export const addFavourite = (id: PartyId) => api.post(favourite(id))
export const removeFavourite = (id: PartyId) => api.del(favourite(id))

export const answerInvitation = (party_id: PartyId, answer: 'accept' | 'decline') =>
  api.post<PartyInvitationReply | null>(`/api/party/${answer}-invite`, { party_id })

export const checkIn = (party_id: PartyId, latitude: number, longitude: number) =>
  api.post<PartyCheckinReply | null>('/api/party/checkin', { party_id, latitude, longitude })

export const fetchStories = async (id: PartyId) =>
  listIn<PartyStory>(await api.get(at(id, 'stories')), 'stories')
export const postStory = (id: PartyId, file: File) => api.upload(at(id, 'stories'), formOf({ file }))

const gallery = (id: PartyId) => `/api/party/gallery/${segment(id)}`
export const fetchGallery = async (id: PartyId) => listIn<PartyPhoto>(await api.get(gallery(id)), 'photos')
export const addToGallery = (id: PartyId, file: File) =>
  api.upload<{ success?: boolean; gallery_id?: number; detail?: string } | null>(
    gallery(id),
    formOf({ file }),
  )

/**
 * Form fields hold text or files, so the flag travels as 'true' or 'false'.
 */
export const addMedia = (id: PartyId, file: File, isPrimary: boolean) =>
  api.upload(at(id, 'media'), formOf({ file, media_type: 'image', is_primary: String(isPrimary) }))
export const removeMedia = (id: PartyId, mediaId: number) => api.del(at(id, `media/${segment(mediaId)}`))

export const fetchRequests = async (id: PartyId) =>
  listIn<PartyJoinRequest>(await api.get(`/api/party/requests/${segment(id)}`), 'requests')
/**
 * The answer is the last part of the address, and the request's id is enough without the party's.
 */
export const answerRequest = (request_id: number, answer: 'approve' | 'decline') =>
  api.put(`/api/party/${answer}`, { request_id })

export const broadcast = (party_id: PartyId, message: string) =>
  api.post<PartyBroadcastReply | null>('/api/party/broadcast', { party_id, message })
export const deleteParty = (id: PartyId) => api.del(`/api/party/delete?party_id=${segment(id)}`)
