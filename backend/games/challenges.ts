import { gameLabel } from '#core/games/table.ts'
import type { ChatMessage, GameInviteData } from '#core/records/chat.ts'
import type { GameId } from '#core/records/games.ts'
import { refuse, slot } from '../kit.ts'
import { isBlocked } from '../service/blocks.ts'
import { chatRules } from '../service/messages.ts'
import type { Person, World } from '../world.ts'
import { matchesOf, openMatch } from './matches.ts'
import { playAlong } from './opponent.ts'

const NUDGE_MS = 60 * 60_000
const ANSWER_MS = 8000

interface Challenge {
  id: number
  game: GameId
  from: Person
  to: Person
  status: 'pending' | 'accepted' | 'declined'
  nudged: number
}

const challengesOf = slot(() => new Map<number, Challenge>())

const gameFields = (game: GameId) => ({ game_id: game, game_name: game, game_label: gameLabel(game) })

/** The challenge as the challenged person sees it. */
const receivedRow = ({ id, game, from, status }: Challenge) => ({
  id,
  status,
  ...gameFields(game),
  from: from.profile.nick_name,
  from_profile_secure_id: from.profile_secure_id,
  avatar: from.profile.primary_photo_url ?? null,
})
const sentRow = ({ id, game, to, status }: Challenge) => ({
  id,
  status,
  ...gameFields(game),
  to: to.profile.nick_name,
  to_profile_secure_id: to.profile_secure_id,
  avatar: to.profile.primary_photo_url ?? null,
  is_my_turn: status === 'accepted',
})

const open = (world: World) => [...challengesOf(world).values()].filter(each => each.status !== 'declined')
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
  challengesOf(world).set(made.id, made)
  world.emit(to, 'game_invite', { ...receivedRow(made), game })
  world.after(ANSWER_MS, () => answerAlone(world, made))
  return made
}

/** Somebody who has no window open takes the challenge up, so that whoever sent it finds an opponent. */
function answerAlone(world: World, { id, from, to, status }: Challenge) {
  if (status !== 'pending' || !chatRules(world).answers || world.online(to) || isBlocked(world, from, to))
    return
  const { match_id } = accept(world, to, String(id))
  playAlong(world, matchesOf(world).get(match_id)!, to, {})
}

function pending(world: World, id: string, side: 'from' | 'to', me: Person): Challenge {
  const found = challengesOf(world).get(Number(id))
  if (found?.[side] !== me || found.status !== 'pending')
    throw refuse(404, 'This challenge is no longer available')
  return found
}

export function accept(world: World, me: Person, id: string) {
  const found = pending(world, id, 'to', me)
  found.status = 'accepted'
  world.emit(found.from, 'game_invite_accepted', { id: found.id })
  const match = openMatch(world, found.game, [found.from, me])
  return { match_id: match.id, game: match.game }
}

export function decline(world: World, me: Person, id: string) {
  const found = pending(world, id, 'to', me)
  found.status = 'declined'
  world.emit(found.from, 'game_invite_declined', { id: found.id, declined_by: me.profile.nick_name })
}

export function nudge(world: World, me: Person, id: string) {
  const found = pending(world, id, 'from', me)
  if (found.nudged && world.now() - found.nudged < NUDGE_MS) throw refuse(429, { reason: 'nudge_cooldown' })
  found.nudged = world.now()
  world.emit(found.to, 'game_nudge', { from: me.profile.nick_name, game_label: gameLabel(found.game) })
}
