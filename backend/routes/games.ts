import { isGameId } from '#core/games/pages.ts'
import { gameLabel } from '#core/games/table.ts'
import { accept, cardOf, challenge, decline, nudge, received, sent } from '../games/challenges.ts'
import { matchesOf } from '../games/matches.ts'
import {
  outcomeFor,
  type Played,
  playedBy,
  playedOf,
  scoreOf,
  sparksFor,
  streakOf,
} from '../games/results.ts'
import { refuse, routes } from '../kit.ts'
import { isBlocked } from '../service/blocks.ts'
import { isMatch } from '../service/likes.ts'
import { write } from '../service/messages.ts'
import type { Person, World } from '../world.ts'

const ROOT = '/api/games/findme'
const DAY = 86_400_000

const won = (matches: Played[], userId: number, outcome = 'win') =>
  matches.filter(played => outcomeFor(played, userId) === outcome).length

/** Monday 00:00 UTC. */
function weekStart(now: number): number {
  const day = Math.floor(now / DAY)
  return (day - ((day + 3) % 7)) * DAY
}

function leaderboard(world: World, me: Person, scope: string, limit: number) {
  const since = scope === 'weekly' ? weekStart(world.now()) : 0
  return world.people
    .filter(person => person === me || (person.settings.show_on_leaderboard && !isBlocked(world, me, person)))
    .filter(person => scope !== 'matches' || person === me || isMatch(world, me, person))
    .map(person => {
      const matches = playedBy(world, person).filter(played => played.at >= since)
      const score = matches.reduce((sum, played) => sum + sparksFor(played, person.user_id), 0)
      return { person, score, played: matches.length }
    })
    .filter(row => row.played)
    .sort((a, b) => b.score - a.score)
    .map(({ person, score, played }, place) => ({
      rank: place + 1,
      user_id: person.user_id,
      name: person.profile.nick_name,
      avatar: person.profile.primary_photo_url ?? null,
      score,
      played,
      is_me: person === me,
      profile_secure_id: person.profile_secure_id,
    }))
    .slice(0, limit)
}

export default routes(on => {
  on.get(`${ROOT}/invites/pending`, ({ world, me }) => ({ invites: received(world, me) }))
  on.get(`${ROOT}/invites/sent`, ({ world, me }) => ({ invites: sent(world, me) }))
  on.post(
    `${ROOT}/invite`,
    { invited_profile_secure_id: 'text', game_name: 'text', message: 'text?', via_chat: 'flag?' },
    ({ world, me, body }) => {
      const to = world.find({ profile_secure_id: body.invited_profile_secure_id })
      if (!isGameId(body.game_name)) throw refuse(400, 'There is no such game')
      if (!to || to === me || isBlocked(world, me, to)) throw refuse(404, 'This person cannot be challenged')
      if ((body.message?.length ?? 0) > 140) throw refuse(422, 'The message is too long')
      const made = challenge(world, me, to, body.game_name)
      if (body.via_chat)
        write(world, me, to, {
          type: 'game_invite',
          content: `🎮 ${gameLabel(made.game)} challenge`,
          card: () => cardOf(made),
        })
      return { message: `Challenge sent to ${to.profile.nick_name}` }
    },
  )
  on.post(`${ROOT}/invites/:id/accept`, {}, ({ world, me, params }) => accept(world, me, params.id!))
  on.post(`${ROOT}/invites/:id/decline`, {}, ({ world, me, params }) => decline(world, me, params.id!))
  on.post(`${ROOT}/invites/:id/nudge`, {}, ({ world, me, params }) => nudge(world, me, params.id!))

  on.get(`${ROOT}/match/:id/result`, ({ world, me, params }) => {
    const played = playedOf(world).find(each => each.match_id === params.id)
    const match = matchesOf(world).get(params.id!)
    const players = played?.players ?? match?.players.map(player => player.user_id) ?? []
    const opponent = world.find({ user_id: players.find(id => id !== me.user_id) })
    const game = played?.game ?? match?.game
    if (!players.includes(me.user_id) || !opponent || !game)
      throw refuse(404, 'No result exists for this match')
    return {
      outcome: played ? outcomeFor(played, me.user_id) : 'pending',
      game_id: game,
      game_label: gameLabel(game),
      sparks_earned: played ? sparksFor(played, me.user_id) : 0,
      your_score: played ? scoreOf(played, me.user_id) : null,
      opponent_score: played ? scoreOf(played, opponent.user_id) : null,
      opponent: {
        profile_secure_id: opponent.profile_secure_id,
        nick_name: opponent.profile.nick_name,
        avatar: opponent.profile.primary_photo_url ?? null,
      },
    }
  })

  on.get(
    `${ROOT}/leaderboard`,
    ({ world, me, query }) => {
      const { scope = 'weekly', limit = '10' } = query
      if (!['weekly', 'matches', 'all-time'].includes(scope)) throw refuse(422, 'Unknown scope')
      return { leaderboard: leaderboard(world, me, scope, Number(limit)) }
    },
    { query: ['scope', 'limit'] },
  )
  on.get(`${ROOT}/stats/me`, ({ world, me }) => {
    const matches = playedBy(world, me)
    const wins = won(matches, me.user_id)
    return {
      wins,
      losses: won(matches, me.user_id, 'loss'),
      streak: streakOf(matches, me.user_id),
      win_rate: matches.length ? wins / matches.length : 0,
      games_played: matches.length,
    }
  })
  on.get(`${ROOT}/popular`, ({ world }) => {
    const players = new Map<string, Set<number>>()
    for (const { game, at, players: two } of playedOf(world))
      if (at > world.now() - 7 * DAY) players.set(game, new Set([...(players.get(game) ?? []), ...two]))
    const games = [...players].map(([game, who]) => ({ game, plays: who.size }))
    return { games: games.sort((a, b) => b.plays - a.plays) }
  })
  on.get(`${ROOT}/head-to-head/:userId`, ({ world, me, params }) => {
    const matches = playedBy(world, me).filter(played => played.players.includes(Number(params.userId)))
    return {
      your_wins: won(matches, me.user_id),
      their_wins: won(matches, me.user_id, 'loss'),
      ties: won(matches, me.user_id, 'tie'),
      games: matches.length,
      streak: streakOf(matches, me.user_id),
    }
  })
  on.get(
    `${ROOT}/history`,
    ({ world, me, query }) => ({
      history: playedBy(world, me)
        .sort((a, b) => b.at - a.at)
        .slice(0, Number(query.limit ?? 20)),
    }),
    { query: ['limit'] },
  )
})
