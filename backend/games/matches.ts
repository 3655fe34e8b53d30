import type { GameId } from '#core/records/games.ts'
import { slot } from '../kit.ts'
import type { Person, World } from '../world.ts'

/** Two people who were brought together to play, by a search or a challenge. */
export interface Match {
  /** Text everywhere, although it is a number. */
  id: string
  game: GameId
  players: [Person, Person]
}

export const matchesOf = slot(() => new Map<string, Match>())

export const opponentIn = (match: Match, of: Person) =>
  match.players.find(player => player.user_id !== of.user_id)!

/** Opens a match and calls both to it. */
export function openMatch(
  world: World,
  game: GameId,
  players: [Person, Person],
  id = String(world.newId()),
): Match {
  const match = { id, game, players }
  matchesOf(world).set(match.id, match)
  for (const player of players) world.emit(player, 'match_ready', callTo(match, player))
  return match
}

/** What one of the two learns of their match. */
export function callTo(match: Match, player: Person) {
  const { nick_name, primary_photo_url } = opponentIn(match, player).profile
  return { match_id: match.id, game: match.game, opponent: { nick_name, avatar: primary_photo_url } }
}
