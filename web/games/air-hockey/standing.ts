/*
 * Carries a duel's score and time left across a reload. Where nothing is kept yet,
 * `resumeStanding` stores the present standing instead; otherwise it brings the kept values into
 * range and puts them into the game.
 */
import type { DuelSession } from '../kit/duel.ts'
import { clampNum, wholeNum } from '../kit/numbers.ts'
import { type Game, MATCH_DURATION_SEC, WIN_GOALS } from './game.ts'

type Session = Pick<DuelSession, 'keep' | 'kept'>

/** Keeps how a duel stands, for the page that is loaded anew in its middle. */
export const keepStanding = ({ scoreHost, scoreRival, timeLeft }: Game, session: Session) =>
  session.keep({ scoreHost, scoreRival, timeLeft })

export function resumeStanding(game: Game, session: Session) {
  const kept = session.kept() as Record<string, number> | undefined
  if (!kept) return keepStanding(game, session)
  game.scoreHost = wholeNum(kept.scoreHost, 0, WIN_GOALS)
  game.scoreRival = wholeNum(kept.scoreRival, 0, WIN_GOALS)
  game.timeLeft = clampNum(kept.timeLeft, 0, MATCH_DURATION_SEC)
  // `startedAt` must be set by now: with 20 seconds played it moves back by 20000 ms, to agree
  // with `timeLeft`.
  game.startedAt -= 1000 * (MATCH_DURATION_SEC - game.timeLeft)
}
