/*
 * Pairs people who want to play the same game. Enqueue either matches somebody who is already
 * waiting or leaves a search behind, which heartbeats keep alive and cancel shrinks. Searches and
 * watches are kept per world under the person's user_id, so nobody has more than one of each.
 * Lapsed searches have no timer: they are dropped by running, which must come before a search is
 * read as still alive. A search that nobody answers is given a stranger from the crowd.
 */
import { isGameId } from '#core/games/pages.ts'
import type { GameId } from '#core/records/games.ts'
import { callTo, matchesOf, openMatch, opponentIn } from '../games/matches.ts'
import { playAlong } from '../games/opponent.ts'
import { refuse, routes, slot } from '../kit.ts'
import { activityOf } from '../service/activity.ts'
import { isBlocked } from '../service/blocks.ts'
import { chatRules } from '../service/messages.ts'
import type { Person, World } from '../world.ts'

/** A searcher who falls silent for longer has gone. */
const SILENCE_MS = 45_000

interface Search {
  person: Person
  games: Set<GameId>
  preferred?: GameId
  /**
   * Kept when a search widens, so it measures the whole wait and also tells this search from a
   * later one of the same person.
   */
  since: number
  /**
   * Renewed by enqueue and heartbeat; silence is counted from here.
   */
  heard: number
}

/** After so long somebody from the crowd wants to play, too: on a machine alone, nobody else would come. */
const STRANGER_MS = 12_000

const searchesOf = slot(() => new Map<number, Search>())
const watchesOf = slot(() => new Map<number, GameId[]>())

function running(world: World): Search[] {
  const searches = searchesOf(world)
  // Exactly 45 seconds still count as alive. A Map allows deleting entries while it is being
  // walked.
  for (const [id, search] of searches) if (world.now() - search.heard > SILENCE_MS) searches.delete(id)
  return [...searches.values()]
}

/** Who looks for somebody to play with isn't told of themselves. */
function counts(world: World, me: Person) {
  const searches = running(world).filter(({ person }) => person !== me)
  const games: Partial<Record<GameId, number>> = {}
  // Somebody who waits for three games adds one to each, so these numbers can add up to more than
  // the total.
  for (const search of searches) for (const game of search.games) games[game] = (games[game] ?? 0) + 1
  return {
    counts: games,
    total: searches.length,
    players_online: world.people.filter(person => activityOf(world, person).online).length,
    watching: watchesOf(world).get(me.user_id) ?? [],
  }
}

/** Some clients name one game, others a list. */
function gamesIn({ game_ids, game_id }: { game_ids?: unknown[]; game_id?: string }): GameId[] {
  const games = game_ids ?? [game_id]
  // An empty list is refused too, so no search begins without a game.
  if (!games.length || !games.every(isGameId)) throw refuse(422, 'Unknown game')
  return games
}

/** A game that both want, the preferred one of either first. */
function commonGame(mine: Search, theirs: Search): GameId | undefined {
  const both = [...mine.games].filter(game => theirs.games.has(game))
  // A preference counts only if both want that game. Mine goes before theirs, and with neither,
  // the first shared game in my order is taken.
  return [mine.preferred, theirs.preferred].find(game => game && both.includes(game)) ?? both[0]
}

function sendStranger(world: World, me: Person, since: number) {
  // The timer may outlive its search: if that was matched, cancelled or has lapsed, or a newer one
  // has begun, nothing with this since is found and no stranger comes.
  const search = running(world).find(each => each.person === me && each.since === since)
  const there = world.people.filter(
    person => person.crowd && activityOf(world, person).online && !isBlocked(world, me, person),
  )
  // The same crowd gives the same person the same stranger: number 7 among 3 gets index 1. With
  // nobody there the remainder is NaN, which finds undefined and ends below.
  const stranger = there[me.user_id % there.length]
  if (!search || !stranger || !chatRules(world).answers) return
  searchesOf(world).delete(me.user_id)
  // There is a first game for certain, because cancel removes a search as soon as its last game
  // goes.
  const game = search.preferred ?? [...search.games][0]!
  playAlong(world, openMatch(world, game, [stranger, me]), stranger, {})
}

const ROOT = '/api/games/findme/quick-match'
const GAMES = { game_ids: 'list?', game_id: 'text?' } as const

export default routes(on => {
  on.post(`${ROOT}/enqueue`, { ...GAMES, preferred_game_id: 'text?' }, ({ world, me, body }) => {
    const games = gamesIn(body)
    const preferred = isGameId(body.preferred_game_id) ? body.preferred_game_id : undefined
    // This also drops my own lapsed search, so the one read below is still alive and an old wait
    // is not carried on.
    const others = running(world).filter(({ person }) => person !== me && !isBlocked(world, me, person))
    const now = world.now()
    // Asked again with more games, a running search widens.
    const before = searchesOf(world).get(me.user_id)
    const mine: Search = {
      person: me,
      games: new Set([...games, ...(before?.games ?? [])]),
      preferred,
      since: before?.since ?? now,
      heard: now,
    }
    // A Map keeps the order of insertion, so those who have waited longest are tried first;
    // widening a search keeps its place.
    for (const theirs of others) {
      const game = commonGame(mine, theirs)
      if (!game) continue
      // Both leave before the match opens, so that neither can be matched a second time.
      searchesOf(world).delete(me.user_id)
      searchesOf(world).delete(theirs.person.user_id)
      return { status: 'matched', ...callTo(openMatch(world, game, [theirs.person, me]), me) }
    }
    searchesOf(world).set(me.user_id, mine)
    // Only a new search starts the timer. A widened one keeps its since, so the first timer still
    // fits.
    if (!before) world.after(STRANGER_MS, () => sendStranger(world, me, mine.since))
    return { status: 'searching' }
  })

  on.post(`${ROOT}/heartbeat`, {}, ({ world, me }) => {
    // Must come first, or a late heartbeat would revive a search that has already lapsed.
    running(world)
    const search = searchesOf(world).get(me.user_id)
    if (search) search.heard = world.now()
    return {
      status: search ? 'searching' : 'expired',
      waiting_seconds: search ? Math.round((world.now() - search.since) / 1000) : 0,
      ...counts(world, me),
    }
  })

  on.post(`${ROOT}/cancel`, GAMES, ({ world, me, body }) => {
    const search = searchesOf(world).get(me.user_id)
    for (const game of gamesIn(body)) search?.games.delete(game)
    // Removes a search left without games; if there was none, this does nothing.
    if (!search?.games.size) searchesOf(world).delete(me.user_id)
  })

  on.post(`${ROOT}/decline`, { match_id: 'text' }, ({ world, me, body }) => {
    const match = matchesOf(world).get(body.match_id)
    // Somebody who isn't a player gets the same answer as for a match that is gone, and so does a
    // second decline.
    if (!match?.players.includes(me)) throw refuse(404, 'This match is over')
    matchesOf(world).delete(match.id)
    world.emit(opponentIn(match, me), 'match_declined', { match_id: match.id })
  })

  on.get(`${ROOT}/online-counts`, ({ world, me }) => counts(world, me))

  on.post(`${ROOT}/watch`, { game_ids: 'list' }, ({ world, me, body }) => {
    const game_ids = gamesIn(body)
    // Replaces the earlier list, which counts reports back as watching. An empty list is refused,
    // so clearing it takes unwatch.
    watchesOf(world).set(me.user_id, game_ids)
    return { game_ids }
  })
  on.post(`${ROOT}/unwatch`, {}, ({ world, me }) => {
    watchesOf(world).delete(me.user_id)
  })
})
