/*
 * Remembers who liked and who passed on whom, as sets of user ids for each giver, and derives
 * matches from them: a match is two likes facing each other and is not stored itself. A new like
 * is recorded first, may be returned by a crowd member, and only then is the match worked out that
 * decides which event and notice the liked person gets. A pass removes the like and with it the
 * match.
 */
import { refuse, slot } from '../kit.ts'
import type { Person, World } from '../world.ts'
import { newcomersOf } from './accounts.ts'
import { isBlocked } from './blocks.ts'
import { notify } from './notices.ts'

/** Whom everybody likes, by user id. */
const likesOf = slot(world => {
  const likes = new Map<number, Set<number>>()
  const like = (from: string, to: string) => {
    const [a, b] = [world.find({ nickname: from }), world.find({ nickname: to })]
    // Copies the earlier ids into the new set, so that Ana's likes for Ben, Kenji and Dalia add up
    // instead of replacing each other.
    if (a && b) likes.set(a.user_id, new Set([...(likes.get(a.user_id) ?? []), b.user_id]))
  }
  for (const name of ['ben', 'kenji', 'dalia']) {
    like('ana', name)
    like(name, 'ana')
  }
  for (const name of ['cleo', 'rafael', 'priya', 'jules', 'desmond']) like(name, 'ana')
  like('mia', 'ben')
  return likes
})

/** Whom everybody has passed on, by user id. */
const passesOf = slot(() => new Map<number, Set<number>>())

export const hasLiked = (world: World, from: Person, to: Person) =>
  !!likesOf(world).get(from.user_id)?.has(to.user_id)
export const hasDecided = (world: World, from: Person, about: Person) =>
  hasLiked(world, from, about) || !!passesOf(world).get(from.user_id)?.has(about.user_id)
export const isMatch = (world: World, a: Person, b: Person) => hasLiked(world, a, b) && hasLiked(world, b, a)

/**
 * Likes are stored by giver, so finding the likers of one person means asking about everybody.
 */
export const likersOf = (world: World, person: Person) =>
  world.people.filter(other => hasLiked(world, other, person))

const addLike = (world: World, from: Person, to: Person) =>
  likesOf(world).set(from.user_id, (likesOf(world).get(from.user_id) ?? new Set()).add(to.user_id))

/** Tells whether this like made a match. The liked person hears of it. */
export function like(world: World, from: Person, to: Person): boolean {
  if (from === to) throw refuse(400, 'You cannot like yourself.')
  if (isBlocked(world, from, to)) throw refuse(404, 'Profile not found')
  // A repeated like only reports how things stand; the other person is not told twice.
  if (hasLiked(world, from, to)) return isMatch(world, from, to)
  addLike(world, from, to)
  // Nobody else is there to like a newcomer back, and a match is what people come for.
  if (to.crowd && to.user_id % 3 === 0 && newcomersOf(world).has(from)) addLike(world, to, from)

  const name = from.profile.nick_name
  const photo = from.profile.primary_photo_url ?? null
  // Must come after the possible like back: a crowd member with user id 9 returns a newcomer's
  // like at once, and this first like is already a match.
  const match = isMatch(world, from, to)
  if (match)
    world.emit(to, 'mutual_match', {
      matched_user_id: from.user_id,
      matched_user_secure_id: from.profile_secure_id,
      matched_user_name: name,
      matched_user_photo: photo,
      my_photo: to.profile.primary_photo_url ?? null,
    })
  else
    world.emit(to, 'user_liked_you', {
      is_mutual: false,
      liker_id: from.user_id,
      liker_profile_secure_id: from.profile_secure_id,
      liker_name: name,
      liker_photo: photo,
    })
  notify(world, to, {
    type: match ? 'mutual_match' : 'user_liked_you',
    title: match ? `You and ${name} like each other` : `${name} likes you`,
    resource_type: 'profile',
    from,
  })
  return match
}

/** A pass takes an earlier like back. */
export function pass(world: World, from: Person, to: Person) {
  // Only this direction goes. The other person's like stays, so liking them again makes a match at
  // once.
  likesOf(world).get(from.user_id)?.delete(to.user_id)
  passesOf(world).set(from.user_id, (passesOf(world).get(from.user_id) ?? new Set()).add(to.user_id))
}
