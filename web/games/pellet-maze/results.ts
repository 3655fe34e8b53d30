/*
 * Fills the panel at the end of a game, for a run alone or for a match. Both exported fillers
 * build rows of label and value and hand them to one shared function, which writes the texts,
 * replaces the old rows and passes the score on to be drawn. The outcome of a match is worked out
 * separately and given to its filler by the caller.
 */
import { element } from '#web/frame/dom.ts'
import { byId, setText } from '../kit/dom.ts'
import { showScore } from '../kit/score-scene.ts'
import { drawMachines } from './machine.ts'
import type { Player } from './player.ts'

interface Row {
  label: string
  value: string | number
  isBest?: boolean
}

function fill(title: string, sub: string, rows: Row[], score: number) {
  setText(byId('goTitle'), title)
  setText(byId('goSub'), sub)
  byId('goStats').replaceChildren(
    ...rows.map(({ label, value, isBest }) =>
      element('div', isBest ? 'best' : '', element('dd', '', String(value)), element('dt', '', label)),
    ),
  )
  showScore(drawMachines, score)
}

export function fillResults(score: number, best: number, level: number, isNewBest: boolean) {
  const rows = [
    { label: 'Score', value: score, isBest: isNewBest },
    { label: 'Best', value: best },
    { label: 'Level reached', value: level },
  ]
  if (isNewBest) fill('NEW BEST!', 'You set a new high score', rows, score)
  else fill('GAME OVER', 'The maze wins this time', rows, score)
}

export type Outcome = 'win' | 'tie' | 'loss'
const VERDICTS: Record<Outcome, string> = { win: 'YOU WIN!', tie: 'TIE!', loss: 'YOU LOSE' }

/** Of equal scores the one with more lives left wins. */
export function outcomeOf(me: Player, other?: Player): Outcome {
  // Lives matter only when the scores are level, as a difference of 0 falls through `||`: 500
  // against 500 with 2 lives against 1 gives 1, a win. A missing opponent counts as 0 points and 0
  // lives.
  const lead = me.score - (other?.score ?? 0) || me.lives - (other?.lives ?? 0)
  return lead > 0 ? 'win' : lead ? 'loss' : 'tie'
}

export function fillDuelResults(outcome: Outcome, me: Player, other: Player | undefined, peerName: string) {
  const figures = (player?: Player) => `${player?.score ?? 0} · ♥${Math.max(0, player?.lives ?? 0)}`
  const rows = [
    { label: 'You', value: figures(me), isBest: outcome === 'win' },
    { label: peerName, value: figures(other) },
  ]
  fill(VERDICTS[outcome], 'Shared-maze versus', rows, me.score)
}
