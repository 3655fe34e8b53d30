/*
 * Keeps the challenges that one person sends another to play a game, and turns an accepted one
 * into a match. A new challenge is pending; the challenged side accepts or declines it, and the
 * sender may nudge meanwhile. All three actions first pass through pending(), which checks who
 * asks and that no answer was given yet. Accepting, by hand or by the timer that acts for somebody
 * offline, goes through take(), which opens the match. The two lists show a challenge until it is
 * declined or its match has a result.
 */
import { gameLabel } from '#core/games/table.ts'
import type { ChatMessage, GameInviteData } from '#core/records/chat.ts'
import type { GameId } from '#core/records/games.ts'
import { refuse, slot } from '../kit.ts'
import { isBlocked } from '../service/blocks.ts'
import { chatRules } from '../service/messages.ts'
import type { Person, World } from '../world.ts'
import { type Match, matchesOf, openMatch, opponentIn } from './matches.ts'
import { playAlong } from './opponent.ts'
import { playedOf } from './results.ts'

const NUDGE_MS = 60 * 60_000
const ANSWER_MS = 8000

interface Challenge {
  id: number
  game: GameId
  from: Person
  to: Person
  status: 'pending' | 'accepted' | 'declined'
  /**
   * World time of the last nudge in ms. 0 means there was none, so the first nudge skips the
   * cooldown.
   */
  nudged: number
  match?: Match
}

/**
 * The samples go straight into the map, without the event and the timer that challenge() adds, so
 * they stay pending until somebody acts on them.
 */
const challengesOf = slot(world => {
  const samples: [from: string, to: string, game: GameId][] = [
    ['kenji', 'ana', 'snake'],
    ['cleo', 'ana', 'lines'],
    ['ana', 'dalia', 'pellet-maze'],
  ]
  const challenges = new Map<number, Challenge>()
  for (const [one, other, game] of samples) {
    const [from, to] = [world.find({ nickname: one }), world.find({ nickname: other })]
    const id = world.newId()
    if (from && to) challenges.set(id, { id, game, from, to, status: 'pending', nudged: 0 })
  }
  return challenges
})

const gameFields = (game: GameId) => ({ game_id: game, game_name: game, game_label: gameLabel(game) })

/** The challenge as the challenged person sees it. */
const receivedRow = ({ id, game, from, status, match }: Challenge) => ({
  id,
  status,
  ...gameFields(game),
  from: from.profile.nick_name,
  from_profile_secure_id: from.profile_secure_id,
  avatar: from.profile.primary_photo_url ?? null,
  match_id: match?.id,
})
/**
 * Rows come from open(), so an accepted one still has a match to play; that is why the status
 * alone decides is_my_turn.
 */
const sentRow = ({ id, game, to, status, match }: Challenge) => ({
  id,
  status,
  ...gameFields(game),
  to: to.profile.nick_name,
  to_profile_secure_id: to.profile_secure_id,
  avatar: to.profile.primary_photo_url ?? null,
  is_my_turn: status === 'accepted',
  match_id: match?.id,
})

/**
 * Results are recorded under the match's own id, so a match is open from its creation until a
 * result with that id turns up.
 */
const isOpen = (world: World, { id }: Match) =>
  matchesOf(world).has(id) && !playedOf(world).some(({ match_id }) => match_id === id)

/** Not declined, and not played yet. */
const open = (world: World) =>
  [...challengesOf(world).values()].filter(
    ({ from, to, status, match }) =>
      !isBlocked(world, from, to) &&
      (status === 'pending' || (status === 'accepted' && match && isOpen(world, match))),
  )
export const received = (world: World, me: Person) =>
  open(world)
    .filter(each => each.to === me)
    .map(receivedRow)
export const sent = (world: World, me: Person) =>
  open(world)
    .filter(each => each.from === me)
    .map(sentRow)

/** A challenge as its message in the chat shows it. */
export const cardOf = ({ id, game, status }: Challenge): Partial<ChatMessage> => ({
  file_url: JSON.stringify({
    invite_id: id,
    game_id: game,
    game_label: gameLabel(game),
  } satisfies GameInviteData),
  game_invite_status: status,
})

export function challenge(world: World, from: Person, to: Person, game: GameId): Challenge {
  const made: Challenge = { id: world.newId(), game, from, to, status: 'pending', nudged: 0 }
  // The map and the timer share this one object, so a later change of status is visible to both.
  challengesOf(world).set(made.id, made)
  world.emit(to, 'game_invite', { ...receivedRow(made), game })
  world.after(ANSWER_MS, () => answerAlone(world, made))
  return made
}

/** Somebody who has no window open takes the challenge up, so that whoever sent it finds an opponent. */
function answerAlone(world: World, { id, from, to, status }: Challenge) {
  // Status is read when the timer fires, 8 s after sending, so an answer given meanwhile ends it
  // here. Somebody who is online is left to answer in person.
  if (status !== 'pending' || !chatRules(world).answers || world.online(to) || isBlocked(world, from, to))
    return
  playAlong(world, take(world, to, String(id)), to, {})
}

function pending(world: World, id: string, side: 'from' | 'to', me: Person): Challenge {
  const found = challengesOf(world).get(Number(id))
  // An unknown id, a text that is no number, the wrong side, an answered challenge and a block
  // between the two all give the same 404. A missing entry fails the first comparison, so the
  // later ones can rely on found.
  if (found?.[side] !== me || found.status !== 'pending' || isBlocked(world, found.from, found.to))
    throw refuse(404, 'This challenge is no longer available')
  return found
}

function take(world: World, me: Person, id: string): Match {
  const found = pending(world, id, 'to', me)
  // From here on pending() refuses this id, so a second accept cannot open a second match.
  found.status = 'accepted'
  world.emit(found.from, 'game_invite_accepted', { id: found.id })
  // Both may have asked at the same moment. One match is enough.
  for (const { id, from, to, game } of challengesOf(world).values())
    if (from === me && to === found.from && game === found.game) {
      // With ana to ben and ben to ana both waiting for snake, accepting one removes the other; a
      // challenge for another game stays. Deleting from a Map while looping over its values is
      // allowed.
      challengesOf(world).delete(id)
      world.emit(to, 'game_invite_cancelled', { id })
    }
  found.match = openMatch(world, found.game, [found.from, me])
  return found.match
}

export function accept(world: World, me: Person, id: string) {
  const match = take(world, me, id)
  const from = opponentIn(match, me)
  // Whoever accepts finds an opponent, too.
  if (chatRules(world).answers && !world.online(from)) playAlong(world, match, from, {})
  return { match_id: match.id, game: match.game }
}

export function decline(world: World, me: Person, id: string) {
  const found = pending(world, id, 'to', me)
  found.status = 'declined'
  world.emit(found.from, 'game_invite_declined', { id: found.id, declined_by: me.profile.nick_name })
}

export function nudge(world: World, me: Person, id: string) {
  const found = pending(world, id, 'from', me)
  // After a nudge at 12:00 another at 12:59 gets a 429, and one at 13:00 goes through. A refused
  // nudge does not restart the hour.
  if (found.nudged && world.now() - found.nudged < NUDGE_MS) throw refuse(429, { reason: 'nudge_cooldown' })
  found.nudged = world.now()
  world.emit(found.to, 'game_nudge', { from: me.profile.nick_name, game_label: gameLabel(found.game) })
}
