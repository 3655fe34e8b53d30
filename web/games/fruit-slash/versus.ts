import { byId } from '../kit/dom.ts'
import { duelSession } from '../kit/duel.ts'
import { clampNum, num, wholeNum } from '../kit/numbers.ts'
import { makeRng } from '../kit/random.ts'
import { drawGlasses } from './glass.ts'
import type { Dice, Run } from './run.ts'
import { RUSH_SECONDS } from './tables.ts'

/** The run's last moment and a little more: by then a page that draws has ended by itself. */
const GRACE = 1

/** The same waves on both pages, in whatever moment a page throws them up. */
export const stormOf =
  (seed: string): Dice =>
  (wave, launch = -1) =>
    makeRng(`${seed} ${wave} ${launch}`)

interface Options {
  run: Run
  inLobby: () => boolean
  start: () => void
  /** The time is up, or the opponent stays away: the run counts as it stands. */
  end: () => void
}

/** The one-to-one match: each plays a minute of their own through the same storm. */
export function versus({ run, inLobby, start, end }: Options) {
  let timer: ReturnType<typeof setTimeout> | undefined
  const session = duelSession({
    inLobby,
    start,
    startButton: byId<HTMLButtonElement>('rushBtn'),
    dress: { unit: 'POINTS', drawScores: drawGlasses },
    walkover: { running: () => run.phase !== 'lobby' && run.phase !== 'over', lost: end },
    adopted(link) {
      byId('lobbyEyebrow').textContent = '1V1 CHALLENGE · 60 SECONDS'
      byId('lobbySub').replaceChildren(byId<HTMLTemplateElement>('duelSub').content)
      byId('classicBtn').classList.add('hidden')
      byId('rushBtn').textContent = 'START 1V1 · 60S'
      byId('rushBtn').classList.remove('quiet')
      run.dice = stormOf(link.matchId)
    },
  })
  let endsAt = 0
  return {
    session,
    /** The own minute begins, or goes on after the page was loaded anew. */
    begin() {
      if (!session.active) return
      const kept = Object(session.kept()) as Record<string, unknown>
      endsAt = num(kept.endsAt, Date.now() + 1000 * RUSH_SECONDS)
      run.score = wholeNum(kept.score, 0, 99_999)
      run.waves = wholeNum(kept.waves, 0, 999)
      run.timeLeft = clampNum((endsAt - Date.now()) / 1000, 0, RUSH_SECONDS)
      run.elapsed = RUSH_SECONDS - run.timeLeft
      this.scored()
      // A hidden page draws nothing, and the opponent waits for its end all the same.
      clearTimeout(timer)
      timer = setTimeout(end, 1000 * (run.timeLeft + GRACE))
    },
    scored() {
      session.keep({ score: run.score, waves: run.waves, endsAt })
      session.update(run.score)
    },
    finish(score: number) {
      clearTimeout(timer)
      session.finish(score)
    },
  }
}
