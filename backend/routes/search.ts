/*
 * Finds people, records likes and passes, and keeps saved searches. A search without an offset, or
 * with offset 0, runs afresh and remembers who was found; later pages are cut from that memory, so
 * they fit together. Likes recorded by the interaction route are what the lists of likers, the
 * matches and the like state read back through the likes service. The search memory and the saved
 * searches live in slots of the world.
 */
import type {
  DiscoverySearchRequest,
  DiscoverySearchResult,
  MatchListEntry,
  SavedSearch,
} from '#core/records/discovery.ts'
import type { InteractionReply, LikeState } from '#core/records/people.ts'
import { type FieldType, refuse, routes, slot } from '../kit.ts'
import { isBlocked } from '../service/blocks.ts'
import { cardOf, matchEntryOf } from '../service/cards.ts'
import { needGate } from '../service/gates.ts'
import { hasLiked, isMatch, like, likersOf, pass } from '../service/likes.ts'
import { askToMatch } from '../service/live/match-requests.ts'
import { talkOf } from '../service/messages.ts'
import { canFind } from '../service/privacy.ts'
import { search } from '../service/search.ts'
import type { Person, World } from '../world.ts'

/**
 * Callers can rely on getting a person, since an unknown id ends the request with a 404.
 */
const byId = (world: World, profile_secure_id: string | undefined) => {
  const person = world.find({ profile_secure_id })
  if (!person) throw refuse(404, 'Profile not found')
  return person
}

/** What a search may ask for. */
export const criteria = {
  min_age: 'number?',
  max_age: 'number?',
  max_distance: 'number?',
  min_distance: 'number?',
  genders: 'list?',
  min_reputation: 'number?',
  relationship_goals: 'list?',
  activity_status: 'text?',
  body_types: 'list?',
  smokings: 'list?',
  drinkings: 'list?',
  religions: 'list?',
  ethnicities: 'list?',
  languages: 'list?',
  education_levels: 'list?',
  has_kids: 'list?',
  wants_kids: 'flag?',
  liveness_verified_only: 'flag?',
  latitude: 'number?',
  longitude: 'number?',
  nickname_query: 'text?',
} as const satisfies Record<keyof DiscoverySearchRequest, `${FieldType}?`>

/** Who was found, by viewer and criteria: later pages keep the order of the first, whatever happens between. */
const foundOf = slot(() => new Map<string, Person[]>())
/**
 * Keyed by the owner, so the handlers below reach nobody else's searches.
 */
const savedOf = slot(() => new Map<Person, SavedSearch[]>())

/** A whole number from the address. */
function whole(name: string, text: string | undefined): number | undefined {
  // Missing stays undefined, which lets the caller choose a default. Anything but digits is
  // refused, so "-1", "1.5" and an empty text all give 422.
  if (text === undefined) return
  if (!/^\d+$/.test(text)) throw refuse(422, `"${name}" is not a whole number`)
  return Number(text)
}

export default routes(on => {
  on.post(
    '/api/search/',
    criteria,
    ({ world, me, body, query }): DiscoverySearchResult => {
      // A null means the same as leaving the field out. Dropping it here also keeps it out of the
      // key: { min_age: 18, max_age: null } is remembered as { min_age: 18 }.
      const given = Object.entries(body).filter(([, value]) => value !== null)
      const ask: DiscoverySearchRequest = Object.fromEntries(given)
      const offset = whole('offset', query.offset)
      // Decks fetch a few people at a time; screens that list people leave the number to the service.
      const isDeck = query.limit !== undefined && !ask.nickname_query
      // A given limit wins. An offset without a limit gives 20 people, and with neither the whole
      // list is returned.
      const limit = whole('limit', query.limit) ?? (offset === undefined ? undefined : 20)
      // isDeck belongs in the key because search takes it too: a deck and a list with equal
      // criteria can hold different people.
      const key = JSON.stringify([me.user_id, isDeck, ask])
      // Offset 0 is falsy on purpose: the first page must search again and replace what was
      // remembered. A later page with nothing remembered falls through to a new search as well.
      let found = offset ? foundOf(world).get(key) : undefined
      let filter_hints: DiscoverySearchResult['filter_hints']
      if (!found) {
        const result = search(world, me, ask, isDeck)
        found = result.found
        // Hints come from a fresh search, so a page cut from memory carries none.
        if (result.hints.length) filter_hints = result.hints
      }
      // With start 20, somebody blocked at place 5 stays in the list, while somebody blocked at
      // place 30 is removed and place 31 moves up to 30.
      const start = offset ?? 0
      // Whoever was blocked since doesn't come any more. Those delivered keep their places, or one would be skipped.
      found = found.filter((person, place) => place < start || !isBlocked(world, me, person))
      // The shortened list is stored, so the next offset counts places in the same list that this
      // page was cut from.
      foundOf(world).set(key, found)
      const page = found.slice(start, limit === undefined ? undefined : start + limit)
      return {
        users: page.map(person => cardOf(world, me, person, ask)),
        total_count: found.length,
        filter_hints,
      }
    },
    { query: ['offset', 'limit'] },
  )

  // The two routes below split this list by isMatch, so a liker who isn't blocked appears in
  // exactly one of them.
  const likers = (world: World, me: Person) =>
    likersOf(world, me).filter(person => !isBlocked(world, me, person))
  on.get('/api/search/likes-received', ({ world, me }): MatchListEntry[] =>
    likers(world, me)
      .filter(person => !isMatch(world, me, person))
      .map(person => matchEntryOf(world, me, person)),
  )
  on.get('/api/search/mutual-matches', ({ world, me }): MatchListEntry[] =>
    likers(world, me)
      .filter(person => isMatch(world, me, person))
      .map(person => matchEntryOf(world, me, person)),
  )

  on.get(
    '/api/search/users',
    ({ world, me, query }) => {
      const name = (query.q ?? '').trim().toLowerCase()
      // One letter would fit too many people, so nothing is looked up below two.
      if (name.length < 2) return []
      // The limit is applied after all filters, so it yields the first people who fit, in the
      // order of world.people, and 8 if no limit is given.
      return (
        world.people
          .filter(person => person !== me && !isBlocked(world, me, person))
          // Whoever hides from searches is found by those who have talked with them.
          .filter(person => canFind(world, me, person) || talkOf(world, me, person).length)
          .filter(({ profile }) => profile.nick_name.toLowerCase().includes(name))
          .slice(0, whole('limit', query.limit) ?? 8)
          .map(({ user_id, profile_secure_id, profile }) => ({
            user_id,
            profile_secure_id,
            nick_name: profile.nick_name,
            primary_photo_url: profile.primary_photo_url ?? null,
          }))
      )
    },
    { query: ['q', 'limit'] },
  )

  on.get('/api/search/saved', ({ world, me }) => savedOf(world).get(me) ?? [])

  on.post(
    '/api/search/saved',
    { search_name: 'text', search_criteria: 'record' },
    ({ world, me, body }): SavedSearch => {
      if (!body.search_name.trim()) throw refuse(400, 'Please name this search.')
      const entry = { id: world.newId(), ...body, created_date: new Date(world.now()).toISOString() }
      // Builds a new array with the entry at the end; the first search of a person starts from an
      // empty one.
      savedOf(world).set(me, [...(savedOf(world).get(me) ?? []), entry])
      return entry
    },
  )

  on.delete('/api/search/saved/:id', ({ world, me, params }) => {
    const mine = savedOf(world).get(me) ?? []
    // Ids from the path are text, so the stored id is turned into text before comparing.
    const rest = mine.filter(entry => String(entry.id) !== params.id)
    // An unchanged length means that the id isn't among the caller's own searches, even if it
    // exists for somebody else.
    if (rest.length === mine.length) throw refuse(404, 'This search is no longer saved.')
    savedOf(world).set(me, rest)
  })

  on.post(
    '/api/search/interaction',
    {
      target_profile_secure_id: 'text',
      interaction_type: 'text',
      source: 'text?',
      source_context_id: 'any?',
    },
    ({ world, me, body }): InteractionReply => {
      const target = byId(world, body.target_profile_secure_id)
      const liked = body.interaction_type === 'like'
      // Refused before anything is recorded, so what follows can treat "not liked" as a pass.
      if (!liked && body.interaction_type !== 'dislike') throw refuse(422, 'neither like nor dislike')
      if (liked) needGate(me, 'like')
      // For a pass this is false and like isn't called. For a like it tells whether the two now
      // match, which askToMatch and the status below need.
      const match = liked && like(world, me, target)
      if (liked && body.source === 'Live') askToMatch(world, me, target, body.source_context_id, match)
      if (!liked) pass(world, me, target)
      // A match outranks a plain like. Shared interests keep the caller's order: mine a, b, c and
      // theirs c, a give a, c.
      return {
        status: match ? 'match' : liked ? 'liked' : 'passed',
        shared_interest_names: (me.profile.interests ?? []).filter(name =>
          target.profile.interests?.includes(name),
        ),
        target_nickname: target.profile.nick_name,
      }
    },
  )

  on.get('/api/search/like-state/:id', ({ world, me, params }): LikeState => {
    const other = byId(world, params.id)
    return { has_liked: hasLiked(world, me, other), is_match: isMatch(world, me, other) }
  })
})
