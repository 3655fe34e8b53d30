/*
 * Sets up games without the usual search: opens matches between named people, lets an opponent
 * play along by plan, disturbs the relay of messages, and queues codes and seeds for rooms to
 * come. Both match routes end in `told`, which gives the id and the page address a player opens.
 * Names and game ids are checked before a match is opened, so a refused request leaves none
 * behind.
 */
import { gamePage, isGameId } from '#core/games/pages.ts'
import type { GameId } from '#core/records/games.ts'
import { type Match, matchesOf, openMatch, opponentIn } from '../games/matches.ts'
import { playAlong } from '../games/opponent.ts'
import { hold, loseMessage } from '../games/relay.ts'
import { plannedOf } from '../games/rooms.ts'
import { refuse, routes } from '../kit.ts'
import type { Person, World } from '../world.ts'

const OPEN = { open: true }

/**
 * Entries of a `list` have no known type, hence `String`: the number 42 is looked up as "42".
 */
function named(world: World, nickname: unknown): Person {
  const person = world.find({ nickname: String(nickname) })
  if (!person) throw refuse(404, `nobody is called "${nickname}"`)
  return person
}
/**
 * A missing id is refused like a wrong one, which `/local/opponent` relies on, since `game` is
 * optional there.
 */
function gameOf(id: unknown): GameId {
  if (!isGameId(id)) throw refuse(422, `no game is called "${id}"`)
  return id
}
/**
 * The id may come from the caller, so it is encoded: "a b" becomes `a%20b` in the address.
 */
const told = ({ id, game }: Match) => ({
  match_id: id,
  game,
  address: `${gamePage(game)}?match=${encodeURIComponent(id)}`,
})

/** Matches without searching or asking, and opponents without a phone. */
export default routes(on => {
  on.post(
    '/local/match',
    { players: 'list', game: 'text', match_id: 'text?' },
    ({ world, body }) => {
      if (body.players.length !== 2) throw refuse(422, 'a match has two players')
      // The length check above is what makes the cast to a pair true.
      const [one, other] = body.players.map(nickname => named(world, nickname)) as [Person, Person]
      return told(openMatch(world, gameOf(body.game), [one, other], body.match_id))
    },
    OPEN,
  )

  on.post(
    '/local/opponent',
    {
      of: 'text',
      as: 'text?',
      game: 'text?',
      match_id: 'text?',
      seconds: 'number?',
      score: 'number?',
      leaves_after: 'number?',
    },
    ({ world, body }) => {
      // What remains in `plan` is `seconds`, `score` and `leaves_after`.
      const { of, as, game, match_id, ...plan } = body
      const player = named(world, of)
      // An id that no match has is no error: a new match is opened under it below.
      const running = match_id ? matchesOf(world).get(match_id) : undefined
      // In a running match the opponent is already settled, so `as` is ignored. Otherwise the
      // named person plays, or else the last one in the list who is neither the player nor part of
      // the crowd.
      const opponent = running
        ? opponentIn(running, player)
        : as
          ? named(world, as)
          : world.people.findLast(person => person !== player && !person.crowd)!
      // `game` is looked at only when no match is running; then leaving it out gives a 422.
      const match = running ?? openMatch(world, gameOf(game), [player, opponent], match_id)
      playAlong(world, match, opponent, plan)
      return told(match)
    },
    OPEN,
  )

  on.post(
    '/local/relay',
    { of: 'text', hold: 'flag?', lose: 'text?', nth: 'number?' },
    ({ world, body }) => {
      const person = named(world, body.of)
      // `false` has to reach `hold` as well, so only a missing flag is skipped.
      if (body.hold !== undefined) hold(world, person, body.hold)
      if (body.lose) loseMessage(world, person, body.lose, body.nth ?? 1)
    },
    OPEN,
  )

  on.post(
    '/local/rooms',
    { codes: 'list?', seeds: 'list?' },
    ({ world, body }) => {
      // Both lists are added to in place, so repeated requests queue up behind one another.
      const planned = plannedOf(world)
      planned.codes.push(...((body.codes ?? []) as string[]))
      planned.seeds.push(...((body.seeds ?? []) as string[]))
    },
    OPEN,
  )
})
