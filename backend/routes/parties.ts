/*
 * Maps the addresses under /api/party to the party services. Each route names the fields it takes,
 * and its handler passes the world, the person asking and those fields on; the rules about who may
 * do what are left to the services. Where a route shows or saves a single party, partyOf finds it
 * first and seenBy or save works on the result. Some answers are wrapped in a named field here,
 * while others go out as the service gives them.
 */
import type { NearbyRequest, PartyCreateRequest } from '#core/records/parties.ts'
import { type FieldType, routes } from '../kit.ts'
import { answerRequest, requestsTo } from '../service/parties/answers.ts'
import { broadcast } from '../service/parties/broadcasts.ts'
import { checkIn } from '../service/parties/checkin.ts'
import { createParty, deleteParty, updateParty } from '../service/parties/editing.ts'
import { addPhoto, photosOf, removePhoto } from '../service/parties/gallery.ts'
import {
  acceptInvitation,
  askToJoin,
  declineInvitation,
  leave,
  payEntryGift,
} from '../service/parties/joining.ts'
import { partyOf } from '../service/parties/kept.ts'
import { addMedia, removeMedia } from '../service/parties/media.ts'
import { pictureNamed } from '../service/parties/pictures.ts'
import { partiesNear, partiesWith, save, savedBy } from '../service/parties/search.ts'
import { giftItems, seenBy } from '../service/parties/seen.ts'
import { storiesOf, tellStory } from '../service/parties/stories.ts'

/**
 * Asks for a kind for every field of a request type, so a field added to the type fails the type
 * check here until it is listed. It does not compare kinds: 'text' for a numeric field would pass.
 */
type Spec<T> = Record<keyof Required<T>, FieldType | `${FieldType}?`>

/**
 * Every field may be left out, so an empty body is a valid search. The const assertion keeps the
 * exact words, and satisfies checks them without widening them to plain strings.
 */
const search = {
  latitude: 'number?',
  longitude: 'number?',
  radius_miles: 'number?',
  keyword: 'text?',
  party_type: 'text?',
  date_from: 'text?',
  date_to: 'text?',
  vibe_tags: 'list?',
  music_genres: 'list?',
  age_requirement_min: 'number?',
  age_requirement_max: 'number?',
} as const satisfies Spec<NearbyRequest>

/**
 * Shared by creating and updating, so the two take the same fields. A question mark lets a field
 * be absent: bring_items must be sent, if only as an empty list, while the tags may be missing.
 */
const details = {
  party_title: 'text',
  description: 'text?',
  party_type: 'text',
  party_date: 'text',
  party_end_date: 'text?',
  timezone: 'text',
  address: 'text',
  latitude: 'number?',
  longitude: 'number?',
  max_guests: 'number?',
  age_requirement_min: 'number?',
  age_requirement_max: 'number?',
  require_verified_guests: 'flag',
  vibe_tags: 'list?',
  music_genres: 'list?',
  bring_items: 'list',
  required_gift_item_id: 'number?',
  is_invite_only: 'flag',
  contact_phone: 'text?',
  contact_email: 'text?',
} as const satisfies Spec<PartyCreateRequest>

const party = { party_id: 'number' } as const
const request = { request_id: 'number' } as const

export default routes(on => {
  // The cast counts for the type checker alone; nothing is checked by it at run time.
  on.post('/api/party/nearby', search, ({ world, me, body }) => ({
    parties: partiesNear(world, me, body as Partial<NearbyRequest>),
  }))
  on.get('/api/party/my-parties', ({ world, me }) => partiesWith(world, me))
  // The same list goes out under two names, so a reader of either finds it.
  on.get('/api/party/favorites', ({ world, me }) => {
    const parties = savedBy(world, me)
    return { favorites: parties, parties }
  })
  // Adding and removing a favorite differ only in the last argument. The party is looked up for
  // this person first, so save gets a party and not an id.
  on.post('/api/party/favorite/:id', {}, ({ world, me, params }) =>
    save(me, partyOf(world, me, params.id), true),
  )
  on.delete('/api/party/favorite/:id', ({ world, me, params }) =>
    save(me, partyOf(world, me, params.id), false),
  )
  // Two steps: partyOf finds the party, then seenBy makes the view for this person, such as one
  // without the address for a stranger.
  on.post('/api/party/details', party, ({ world, me, body }) => ({
    party: seenBy(world, me, partyOf(world, me, body.party_id)),
  }))

  on.post('/api/party/join-request', { ...party, message: 'text?' }, ({ world, me, body }) =>
    askToJoin(world, me, body.party_id, body.message),
  )
  on.post('/api/party/pay-entry-gift', party, ({ world, me, body }) => payEntryGift(world, me, body.party_id))
  on.post('/api/party/accept-invite', party, ({ world, me, body }) =>
    acceptInvitation(world, me, body.party_id),
  )
  on.post('/api/party/decline-invite', party, ({ world, me, body }) =>
    declineInvitation(world, me, body.party_id),
  )
  on.post('/api/party/leave/:id', {}, ({ world, me, params }) => leave(world, me, params.id))

  on.get('/api/party/virtual-items', ({ world }) => ({ success: true, items: giftItems(world) }))
  on.post('/api/party/create', details, ({ world, me, body }) =>
    createParty(world, me, body as PartyCreateRequest),
  )
  // party_id is split off, so that what remains has the same shape as the body for creating a
  // party.
  on.put('/api/party/update', { ...party, ...details }, ({ world, me, body: { party_id, ...sent } }) =>
    updateParty(world, me, party_id, sent as PartyCreateRequest),
  )
  // The id comes in the query, and has to be named in the options for that.
  on.delete('/api/party/delete', ({ world, me, query }) => deleteParty(world, me, query.party_id), {
    query: ['party_id'],
  })

  on.get('/api/party/requests/:id', ({ world, me, params }) => ({
    requests: requestsTo(world, me, params.id),
  }))
  // Approving and declining take the id of the request, not of the party. Both go through one
  // function, which is told the answer as a word.
  on.put('/api/party/approve', request, ({ world, me, body }) =>
    answerRequest(world, me, body.request_id, 'approved'),
  )
  on.put('/api/party/decline', request, ({ world, me, body }) =>
    answerRequest(world, me, body.request_id, 'declined'),
  )
  on.post('/api/party/broadcast', { ...party, message: 'text' }, ({ world, me, body }) =>
    broadcast(world, me, body.party_id, body.message),
  )

  // Here the place is required, unlike in the search. Without party_id, the rest of the body is
  // just the two coordinates.
  on.post(
    '/api/party/checkin',
    { ...party, latitude: 'number', longitude: 'number' },
    ({ world, me, body: { party_id, ...here } }) => checkIn(world, me, party_id, here),
  )
  on.get('/api/party/gallery/:id', ({ world, me, params }) => ({ photos: photosOf(world, me, params.id) }))
  on.post('/api/party/gallery/:id', { file: 'file', caption: 'text?' }, ({ world, me, params, body }) =>
    addPhoto(world, me, params.id, body.file, body.caption),
  )
  on.delete('/api/party/gallery/:id/:photo', ({ world, me, params }) =>
    removePhoto(world, me, params.id, params.photo),
  )
  on.get('/api/party/:id/stories', ({ world, me, params }) => ({ stories: storiesOf(world, me, params.id) }))
  on.post('/api/party/:id/stories', { file: 'file' }, ({ world, me, params, body }) =>
    tellStory(world, me, params.id, body.file),
  )
  // is_primary is text and not a flag, since it comes in a form next to the file, as 'true' for
  // instance. The whole body is handed on.
  on.post(
    '/api/party/:id/media',
    { file: 'file', media_type: 'text', is_primary: 'text?' },
    ({ world, me, params, body }) => addMedia(world, me, params.id, body),
  )
  on.delete('/api/party/:id/media/:media', ({ world, me, params }) =>
    removeMedia(world, me, params.id, params.media),
  )

  // Pictures need no session: an <img> cannot send one.
  on.get('/party-pictures/:name', ({ world, params }) => pictureNamed(world, params.name), { open: true })
})
