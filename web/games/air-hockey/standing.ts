import { clampNum, wholeNum } from '../kit/numbers.ts'
import { type Game, MATCH_DURATION_SEC, WIN_GOALS } from './game.ts'

const KEY = 'airhMatch'

/** Keeps how a duel stands, for the page that is loaded anew in its middle. */
export function keepStanding({ scoreHost, scoreRival, timeLeft }: Game, match: string) {
  const endsAt = Date.now() + 1000 * timeLeft
  try {
    sessionStorage.setItem(KEY, JSON.stringify({ match, scoreHost, scoreRival, endsAt }))
  } catch {}
}

export function resumeStanding(game: Game, match: string) {
  try {
    const kept = Object(JSON.parse(sessionStorage.getItem(KEY)!))
    if (kept.match !== match) return keepStanding(game, match)
    game.scoreHost = wholeNum(kept.scoreHost, 0, WIN_GOALS)
    game.scoreRival = wholeNum(kept.scoreRival, 0, WIN_GOALS)
    game.timeLeft = clampNum((kept.endsAt - Date.now()) / 1000, 0, MATCH_DURATION_SEC)
    game.startedAt -= 1000 * (MATCH_DURATION_SEC - game.timeLeft)
  } catch {}
}
