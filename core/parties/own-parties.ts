import { isUnclear } from '../errors/unclear.ts'
import type { Listeners } from '../globals/realtime.ts'
import { NotDone, reading, readingsById } from '../page/reading.ts'
import { atSessionEnd } from '../page/session-end.ts'
import type { PartyFeedback } from '../records/feedback.ts'
import type { NearbyRequest, Party, PartyJoinRequest, PartyMedia, PartyPhoto } from '../records/parties.ts'
import * as api from './api.ts'
import { relationTo, requestStatusOf } from './relation.ts'

// The parties that somebody knows, the same for every screen. Whoever changes one does it here, so that all of them know.

type PartyId = api.PartyId

export const mine = reading(api.fetchMyParties)
export const favorites = reading(api.fetchFavorites)

/** The gifts that a party can ask for. */
export const giftItems = reading(api.fetchGiftItems)

let wanted: NearbyRequest = { radius_miles: 0 }
/** What was found by the last search that was answered, and what it asked. */
export const nearby = reading(async () => {
  // Whoever changes several things at once asks for the last of them.
  await undefined
  const search = wanted
  return { search, parties: await api.fetchNearby(search) }
})
export function lookFor(search: NearbyRequest) {
  wanted = search
  return nearby.read()
}

const lists = [mine, favorites, nearby]
const expireLists = () => {
  for (const list of lists) list.expire()
}
const listed = () => [
  ...Object.values(mine.value.value ?? {}).flat(),
  ...(favorites.value.value ?? []),
  ...(nearby.value.value?.parties ?? []),
]
function changeLists(how: (parties: Party[]) => Party[]) {
  mine.change(({ hosted, joined }) => ({ hosted: how(hosted), joined: how(joined) }))
  favorites.change(how)
  nearby.change(found => ({ ...found, parties: how(found.parties) }))
}

const parties = readingsById(async (id: PartyId) => {
  const party = await api.fetchParty(id)
  const relation = party && relationTo(party)
  // Some lists don't say all of it.
  const isNews = (one: Party) =>
    !party ||
    relationTo(one, relation) !== relation ||
    (one.is_favorited ?? party.is_favorited) !== party.is_favorited
  if (listed().some(one => one.party_id === id && isNews(one))) expireLists()
  return party
})
/** One party; nothing (`null`) where it is gone. */
export const partyOf = (id: PartyId) => parties(Number(id))
export const storiesOf = readingsById(api.fetchStories)
export const galleryOf = readingsById(api.fetchGallery)
/** Who would like to come, for the host. */
export const requestsTo = readingsById(api.fetchRequests)

/** Whether the person has said how it was. */
export const ratingOf = readingsById(api.hasRated)

/** Something has happened to a party, and nobody says to which. */
export function expireParties() {
  expireLists()
  parties.expire()
  requestsTo.expire()
}
/** To be heard on the connection. */
export const partyEvents: Listeners = {
  party_join_request_received: expireParties,
  party_join_request_approved: expireParties,
  party_join_request_declined: expireParties,
  // A party that is called off has no event of its own.
  notification: ({ type }) => type?.startsWith('party_') && expireParties(),
}

/** What isn't named stays as it is. */
export function changeParty(id: PartyId, fields: Partial<Party>) {
  changeLists(list => list.map(one => (one.party_id === id ? { ...one, ...fields } : one)))
  partyOf(id).change(party => party && { ...party, ...fields })
}
/** Does something about a party that is still there. */
const attempt = <Reply>(id: PartyId, send: () => Promise<Reply>, isDone: (now: Party) => unknown) =>
  partyOf(id).attempt(send, now => !!now && !!isDone(now))

/** Writes where the person's request stands. Whoever is let in may see more of the party. */
export function noteStanding(id: PartyId, status: Party['user_request_status'], more: Partial<Party> = {}) {
  changeParty(id, { user_request_status: status, join_request_status: status, ...more })
  partyOf(id).expire()
  mine.expire()
}
const hasAsked = (party: Party) => ['pending', 'waitlist', 'approved'].includes(requestStatusOf(party) ?? '')

/** An invitation is taken up the same way. Tells how the request stands, and whether the entry gift left with it. */
export async function askToJoin(id: PartyId) {
  const request = await attempt(id, () => api.askToJoin(id), hasAsked)
  const party = partyOf(id).value.value
  const { waitlist_position, gift_sent = false } = request ?? {}
  const status = (request ? request.status : party && requestStatusOf(party)) || 'pending'
  noteStanding(id, status, {
    ...(waitlist_position && { waitlist_position }),
    // Nobody pays for it again.
    ...(gift_sent && { user_entry_gift_paid: true }),
  })
  return { status, gift_sent }
}
export async function answerInvitation(id: PartyId, answer: 'accept' | 'decline') {
  await attempt(
    id,
    () => api.answerInvitation(id, answer),
    now => requestStatusOf(now) !== 'invited' && hasAsked(now) === (answer === 'accept'),
  )
  expireParties()
}
export async function leaveParty(id: PartyId) {
  await partyOf(id).attempt(
    () => api.leaveParty(id),
    now => !now || !relationTo(now),
  )
  noteStanding(id, null, {
    is_approved_guest: false,
    // The entry gift comes back, too: whoever asks again pays again.
    user_entry_gift_paid: false,
    user_checked_in: false,
    // Only guests know them.
    address: null,
    contact_phone: null,
    contact_email: null,
  })
  mine.change(({ hosted, joined }) => ({ hosted, joined: joined.filter(one => one.party_id !== id) }))
}
/** Tells how many guests have come. */
export async function checkIn(id: PartyId, latitude: number, longitude: number) {
  const reply = await attempt(
    id,
    () => api.checkIn(id, latitude, longitude),
    now => now.user_checked_in,
  )
  const checkin_count = reply?.checkin_count ?? partyOf(id).value.value?.checkin_count ?? 1
  changeParty(id, { user_checked_in: true, checkin_count })
  return checkin_count
}
export async function saveFavorite(id: PartyId, isWanted: boolean) {
  const reply = await attempt(
    id,
    () => api.saveFavorite(id, isWanted),
    now => !!now.is_favorited === isWanted,
  )
  const is_favorited = typeof reply?.is_favorited === 'boolean' ? reply.is_favorited : isWanted
  changeParty(id, { is_favorited })
  favorites.expire()
}

const outcomes = { approve: 'approved', decline: 'declined' } as const
export async function answerRequest(
  id: PartyId,
  request: PartyJoinRequest['request_id'],
  answer: api.Answer,
) {
  const list = requestsTo(id)
  const status = outcomes[answer]
  const isMeant = ({ request_id }: PartyJoinRequest) => request_id === request
  await list.attempt(
    () => api.answerRequest(request, answer),
    now => now.find(isMeant)?.status === status,
  )
  list.change(now => now.map(one => (isMeant(one) ? { ...one, status } : one)))
  // There is one guest more, and perhaps one place less.
  partyOf(id).expire()
  mine.expire()
}

/** Announcements without an answer: how many there were before, by party. */
const unanswered = new Map<PartyId, { message: string; before: number }>()
atSessionEnd(() => unanswered.clear())
/** Tells all guests something, once. Returns how many they are, if anybody says so. */
export async function broadcast(id: PartyId, message: string): Promise<number | undefined> {
  const party = partyOf(id)
  // Another device may have sent one since, or an earlier try may have got through.
  if (!(await party.read()) || !party.value.value) throw new NotDone(party.error.value)
  const used = party.value.value.broadcasts_used ?? 0
  const earlier = unanswered.get(id)
  const before = earlier?.message === message ? earlier.before : used
  let reply: Awaited<ReturnType<typeof api.broadcast>> | undefined
  try {
    if (used === before)
      reply = await attempt(
        id,
        () => api.broadcast(id, message),
        now => (now.broadcasts_used ?? 0) > before,
      )
    unanswered.delete(id)
  } catch (error) {
    if (isUnclear(error)) unanswered.set(id, { message, before })
    else unanswered.delete(id)
    throw error
  }
  const { broadcasts_used = Math.max(used, before + 1), recipient_count } = reply?.broadcast ?? {}
  changeParty(id, { broadcasts_used })
  return recipient_count
}

export async function rateParty(id: PartyId, feedback: PartyFeedback) {
  await ratingOf(id).attempt(
    () => api.sendFeedback(id, feedback),
    isRated => isRated,
  )
  ratingOf(id).become(true)
}

export async function tellStory(id: PartyId, file: File) {
  await api.postStory(id, file)
  storiesOf(id).expire()
}
export async function addToGallery(...photo: Parameters<typeof api.addToGallery>) {
  await api.addToGallery(...photo)
  galleryOf(photo[0]).expire()
}
export async function addPicture(...picture: Parameters<typeof api.addMedia>) {
  await api.addMedia(...picture)
  partyOf(picture[0]).expire()
  expireLists()
}
export async function removePicture(id: PartyId, picture: PartyMedia['media_id']) {
  const without = (media: PartyMedia[] = []) => media.filter(({ media_id }) => media_id !== picture)
  await attempt(
    id,
    () => api.removeMedia(id, picture),
    now => without(now.media).length === now.media?.length,
  )
  partyOf(id).change(party => party && { ...party, media: without(party.media) })
}
export async function removeFromGallery(id: PartyId, photo: PartyPhoto['gallery_id']) {
  const without = (photos: PartyPhoto[]) => photos.filter(({ gallery_id }) => gallery_id !== photo)
  await galleryOf(id).attempt(
    () => api.removeFromGallery(id, photo),
    now => without(now).length === now.length,
  )
  galleryOf(id).change(without)
}
/** Its own page stays as it was, until somebody opens it again: it is on its way out. */
export async function deleteParty(id: PartyId) {
  await partyOf(id).attempt(
    () => api.deleteParty(id),
    now => !now,
  )
  changeLists(list => list.filter(one => one.party_id !== id))
}
