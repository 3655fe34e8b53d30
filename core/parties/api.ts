/*
 * Turns what people do with parties into requests to the service, and replies of uncertain shape
 * into lists, records or errors. Refusals that arrive as ordinary answers are thrown in some
 * calls, so that callers meet them like failed requests. Whatever goes by `post`, `put`, `del` or
 * `upload` fails at once without a network, and that includes the lookups that use `post`; those
 * by `get` skip that check.
 */
import type { RequestOptions } from '../globals/session.ts'
import { service, type Way } from '../page/service.ts'
import type { PartyFeedback } from '../records/feedback.ts'
import type {
  FavoritePartiesReply,
  MyPartiesReply,
  NearbyRequest,
  Party,
  PartyBroadcastReply,
  PartyCheckinReply,
  PartyCreateRequest,
  PartyGiftItem,
  PartyInvitationReply,
  PartyJoinReply,
  PartyJoinRequest,
  PartyPhoto,
  PartyStory,
} from '../records/parties.ts'
import { segment } from '../text/segment.ts'
import { readParties, readParty } from './read-party.ts'

export type PartyId = Party['party_id']
/**
 * `rest` goes in as it stands: whoever puts an id into it passes that through `segment` first, as
 * `removeMedia` does.
 */
const at = (id: PartyId, rest: string) => `/api/party/${segment(id)}/${rest}`

/** A reply without the list, or of another shape, is an empty one. */
function listIn<T>(reply: unknown, ...names: string[]): T[] {
  // The first name that holds an array wins: `{ favorites: null, parties: [p] }`, asked for both,
  // gives `[p]`. `Object` makes an empty object of null, so that the lookup doesn't throw.
  const list = Array.isArray(reply) ? reply : names.map(name => Object(reply)[name]).find(Array.isArray)
  return (list ?? []).filter(Boolean)
}
function formOf(fields: Record<string, string | File>): FormData {
  const form = new FormData()
  for (const [name, value] of Object.entries(fields)) form.set(name, value)
  return form
}
/** Some refusals come as answers. */
function taken<Reply extends { detail?: string } | null>(reply: Reply, isTaken: unknown): Reply {
  // The error has no message. What the service said is in `detail`, which is undefined where the
  // reply was null or gave no reason.
  if (!isTaken) throw Object.assign(new Error(), { detail: reply?.detail })
  return reply
}
/** A film takes its time. */
const patient: RequestOptions = { timeoutMs: 600_000 }

/** Nothing where there is no such party, or none for this person any more. */
export async function fetchParty(party_id: PartyId): Promise<Party | null> {
  try {
    return readParty(await service.post('/api/party/details', { party_id }))
  } catch (error) {
    // Only a 404 means that the party is gone. Anything else, such as a missing network, is thrown
    // on, or a party that still exists would look deleted.
    if (Object(error).status === 404) return null
    throw error
  }
}
export const fetchNearby = async (search: NearbyRequest) =>
  readParties(listIn(await service.post('/api/party/nearby', search), 'parties'))
/** Those that the person gives, and those where they are a guest. */
export async function fetchMyParties(): Promise<{ hosted: Party[]; joined: Party[] }> {
  const reply = await service.get<MyPartiesReply | null>('/api/party/my-parties')
  // Both lists may be missing from the reply. The fields set here come after the spread, so they
  // replace what the record itself says.
  return {
    hosted: readParties(reply?.hosted_parties).map(party => ({ ...party, is_host: true })),
    // A record that says nothing of a request is one of a guest.
    joined: readParties(reply?.invited_parties).map(party => ({
      ...party,
      user_request_status: party.user_request_status ?? party.join_request_status ?? ('approved' as const),
    })),
  }
}
export const fetchFavorites = async () =>
  readParties(
    listIn(await service.get<FavoritePartiesReply | null>('/api/party/favorites'), 'favorites', 'parties'),
  )

/** Any part of the reply may be missing. */
export async function askToJoin(party_id: PartyId) {
  const reply = await service.post<PartyJoinReply | PartyJoinReply['request'] | null>(
    '/api/party/join-request',
    { party_id },
  )
  // The request comes either wrapped in `request` or bare. A null reply becomes an empty object,
  // so callers can read fields without a check, but each may be undefined.
  return Object(Object(reply).request ?? reply) as Partial<PartyJoinReply['request']>
}
export const payEntryGift = (party_id: PartyId) =>
  service.post<Partial<PartyJoinReply> | null>('/api/party/pay-entry-gift', { party_id })
export const leaveParty = (id: PartyId) => service.post(`/api/party/leave/${segment(id)}`)
/**
 * The answer is part of the path: `accept` goes to `/api/party/accept-invite`. Other words than
 * these two would need a path of their own.
 */
export async function answerInvitation(party_id: PartyId, answer: 'accept' | 'decline') {
  const reply = await service.post<PartyInvitationReply | null>(`/api/party/${answer}-invite`, { party_id })
  return taken(reply, reply?.success)
}
export async function checkIn(party_id: PartyId, latitude: number, longitude: number) {
  const here = { party_id, latitude, longitude }
  const reply = await service.post<PartyCheckinReply | null>('/api/party/checkin', here)
  return taken(reply, reply?.success)
}
export function saveFavorite(id: PartyId, isWanted: boolean) {
  const path = `/api/party/favorite/${segment(id)}`
  // Same path both ways: the method alone says whether the favorite is set or removed. Neither
  // function uses `this`, so it can be picked first and called after.
  return (isWanted ? service.post : service.del)<{ is_favorited?: unknown } | null>(path)
}

export const fetchStories = async (id: PartyId) =>
  listIn<PartyStory>(await service.get(at(id, 'stories')), 'stories')
export const postStory = (id: PartyId, file: File) => service.upload(at(id, 'stories'), formOf({ file }))

const gallery = (id: PartyId) => `/api/party/gallery/${segment(id)}`
export const fetchGallery = async (id: PartyId) =>
  listIn<PartyPhoto>(await service.get(gallery(id)), 'photos')
/**
 * An empty caption spreads to nothing, so the form then has no `caption` field at all.
 */
export async function addToGallery(id: PartyId, file: File, caption = '') {
  const reply = await service.upload<{ success?: boolean; gallery_id?: number; detail?: string } | null>(
    gallery(id),
    formOf({ file, ...(caption && { caption }) }),
  )
  // Either sign will do: a reply with a `gallery_id` but no `success` counts as taken.
  return taken(reply, reply?.success || reply?.gallery_id)
}
export const removeFromGallery = (id: PartyId, photo: PartyPhoto['gallery_id']) =>
  service.del(`${gallery(id)}/${segment(photo)}`)

/**
 * Form fields are text, so the flag goes as `true` or `false` in letters. The longer limit,
 * 600,000 ms or ten minutes, holds for images too.
 */
export const addMedia = (id: PartyId, file: File, media_type: 'image' | 'video', isPrimary: boolean) =>
  service.upload(at(id, 'media'), formOf({ file, media_type, is_primary: String(isPrimary) }), patient)
export const removeMedia = (id: PartyId, mediaId: number) => service.del(at(id, `media/${segment(mediaId)}`))

export const fetchRequests = async (id: PartyId) =>
  listIn<PartyJoinRequest>(await service.get(`/api/party/requests/${segment(id)}`), 'requests')
export type Answer = 'approve' | 'decline'
export const answerRequest = (request_id: PartyJoinRequest['request_id'], answer: Answer) =>
  service.put(`/api/party/${answer}`, { request_id })
export async function hasRated(id: PartyId): Promise<boolean> {
  const reply = await service.get<{ submitted?: boolean } | null>(`/api/feedback/party/${segment(id)}/status`)
  // Only a plain `true` counts; an empty reply means not rated yet.
  return reply?.submitted === true
}
/**
 * `post` is taken out of the way to ask and called alone, so one that is passed in must work
 * without its `this`.
 */
export const sendFeedback = (id: PartyId, feedback: PartyFeedback, { post }: Way = service) =>
  post(`/api/feedback/party/${segment(id)}`, feedback)
export const broadcast = (party_id: PartyId, message: string) =>
  service.post<PartyBroadcastReply | null>('/api/party/broadcast', { party_id, message })

/** The gifts that a party can ask for. */
export const fetchGiftItems = async () =>
  listIn<PartyGiftItem>(await service.get('/api/party/virtual-items'), 'items').filter(
    item => item.virtual_item_id,
  )
/** The new party's id, where the reply has one. */
export async function createParty(party: PartyCreateRequest): Promise<PartyId | undefined> {
  const reply = await service.post<{ party_id?: number; id?: number } | null>('/api/party/create', party)
  // Takes whichever name is there: `{ id: 7 }` gives 7. With neither, `Number` makes NaN, and
  // that, like 0, becomes undefined.
  return Number(reply?.party_id || reply?.id) || undefined
}
/**
 * `party_id` comes last, so it wins over one that `party` might carry.
 */
export const updateParty = (party_id: PartyId, party: PartyCreateRequest) =>
  service.put('/api/party/update', { ...party, party_id })
export const deleteParty = (id: PartyId) => service.del(`/api/party/delete?party_id=${segment(id)}`)
