import type { GameId } from '#core/records/games.ts'
import { slot } from '../kit.ts'
import type { Person, World } from '../world.ts'

/** How a match of two ended. */
export interface Played {
  match_id: string
  game: GameId
  at: number
  players: [userId: number, userId: number]
  /** Null for who never finished. */
  scores: [number | null, number | null]
  /** Nobody won a tie or an abandoned match. */
  winner: number | null
  abandoned: boolean
}
export type Outcome = 'win' | 'loss' | 'tie' | 'abandoned'

const SPARKS: Record<Outcome, number> = { win: 225, tie: 110, loss: 75, abandoned: 0 }

export const playedOf = slot(earlierMatches)

export function outcomeFor({ winner, abandoned }: Played, userId: number): Outcome {
  if (abandoned) return 'abandoned'
  return winner === null ? 'tie' : winner === userId ? 'win' : 'loss'
}
export const sparksFor = (played: Played, userId: number) => SPARKS[outcomeFor(played, userId)]
export const scoreOf = ({ players, scores }: Played, userId: number) =>
  scores[players.indexOf(userId)] ?? null

/** Wins and losses in a row, the latest first: 3 for three wins, 0 after a loss. */
export function streakOf(matches: Played[], userId: number): number {
  const latest = [...matches].sort((a, b) => b.at - a.at)
  const end = latest.findIndex(played => outcomeFor(played, userId) !== 'win')
  return end < 0 ? latest.length : end
}

/** Some matches of the last weeks, so that boards and records have something to show. */
function earlierMatches(world: World): Played[] {
  const matches = ['kenji', 'dalia'].flatMap(nickname => world.find({ nickname }) ?? [])
  const people = [...new Set([...world.people.slice(0, 12), ...matches])]
  const games: GameId[] = ['lines', 'snake', 'air-hockey', 'lines', 'mini-golf', 'tap-duel', 'radevado']
  const pick = <T>(list: T[], n: number) => list[n % list.length]!
  return Array.from({ length: people.length < 2 ? 0 : 60 }, (_, n) => {
    const one = pick(people, n * 5)
    const other = pick(
      people.filter(person => person !== one),
      n * 7 + 3,
    )
    const scores: [number, number] = [10 + ((n * 37) % 50), 10 + ((n * 53) % 50)]
    const winner = scores[0] === scores[1] ? null : scores[0] > scores[1] ? one : other
    return {
      match_id: `earlier-${n}`,
      game: pick(games, n * 3),
      at: world.now() - (n + 1) * 6 * 3_600_000,
      players: [one.user_id, other.user_id],
      scores,
      winner: winner?.user_id ?? null,
      abandoned: false,
    }
  })
}

export const playedBy = (world: World, { user_id }: Person) =>
  playedOf(world).filter(played => played.players.includes(user_id))
