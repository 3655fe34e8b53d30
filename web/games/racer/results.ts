/*
 * Keeps a best score for each mode and fills the screen after a run. showResults compares the
 * final score with the best that the race has carried since its start, saves a higher one and then
 * chooses the words. The score has to be settled before it is called.
 */
import { byId, setText } from '../kit/dom.ts'
import { savedBest } from '../kit/saved.ts'
import { showScore } from '../kit/score-scene.ts'
import { kmh } from './hud.ts'
import type { Mode, Race } from './race.ts'
import { drawTrails } from './trails.ts'

const saved = { sprint: savedBest('neonRushBest'), endless: savedBest('neonRushBestEndless') }

export const bestOf = (mode: Mode) => saved[mode].read()

export function renderBest() {
  const [sprint, endless] = [bestOf('sprint') || '—', bestOf('endless') || '—']
  setText(byId('bestVal'), `SPRINT ${sprint} · ENDLESS ${endless}`)
}

function words({ mode, inDuel, bestScore }: Race, isRecord: boolean): [title: string, sub: string] {
  const [title, sub] =
    mode === 'endless'
      ? ['WRECKED!', `Out of lives · best ${bestScore}`]
      : ['FINISH!', `Solo sprint complete · best ${bestScore}`]
  // In a duel the line below speaks of the rival even at a record, which then shows in the title
  // alone.
  return [
    isRecord ? 'NEW RECORD!' : title,
    inDuel
      ? 'Score submitted — waiting for your rival'
      : isRecord
        ? 'Personal best — previous runs eclipsed'
        : sub,
  ]
}

export function showResults(race: Race) {
  const { player, mode } = race
  // Reaching the old best is not enough: 1200 against 1200 is no record.
  const isRecord = player.score > race.bestScore
  if (isRecord) {
    race.bestScore = player.score
    saved[mode].offer(player.score)
    renderBest()
  }
  const [title, sub] = words(race, isRecord)
  setText(byId('goTitle'), title)
  setText(byId('goSub'), sub)
  setText(byId('finalDist'), player.score)
  setText(byId('finalSpeed'), kmh(player.topSpeed))
  setText(byId('finalMisses'), player.nearMisses)
  setText(byId('finalCrashes'), player.crashes)
  showScore(drawTrails, player.score)
}
