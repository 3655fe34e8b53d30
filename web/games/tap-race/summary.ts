/*
 * Fills the two result screens: one player's figures after their rounds, and the ranking with
 * champion and awards at the end. Both show the number of hits as a drawn scene through showPile.
 * The figures come ready from standings.ts and are only turned into text and elements here.
 */
import { initials } from '#core/text/initials.ts'
import { element } from '#web/frame/dom.ts'
import { byId, setText } from '../kit/dom.ts'
import { face } from '../kit/faces.ts'
import { scoreScene } from '../kit/score-scene.ts'
import { awardRow, seconds, sign } from '../taps/awards.ts'
import { drawPile } from './buttons.ts'
import { TOTAL_ROUNDS } from './run.ts'
import { awardsOf, type PlayerResult, ranked } from './standings.ts'

const MEDALS = ['🥇', '🥈', '🥉']

function showPile(
  screen: string,
  { playerName, correctCount }: PlayerResult,
  photo = face(initials(playerName)),
) {
  const scene = scoreScene(drawPile, [{ score: correctCount, face: photo }])
  // The old scene is swapped out whole, so the screen has to contain a .score-scene whenever this
  // runs.
  byId(screen).querySelector('.score-scene')!.replaceWith(scene)
}

/** `photo`: of a player whom the phone knows. */
export function showSummary(result: PlayerResult, isLast: boolean, photo?: HTMLElement) {
  const { playerName, rounds, total = 0, correctCount, mistakes, best } = result
  setText(byId('summaryName'), playerName.toUpperCase())
  setText(byId('sumTotal'), `${seconds(total, 2)}s`)
  setText(byId('sumHits'), `${correctCount}/${TOTAL_ROUNDS}`)
  setText(byId('sumBest'), best === undefined ? '—' : `${seconds(best, 2)}s`)
  setText(byId('sumMistakes'), mistakes)
  byId('breakdown').replaceChildren(
    ...rounds.map(({ correct, timeMs }, n) =>
      element(
        'li',
        correct ? 'correct' : 'wrong',
        element('span', '', `R${n + 1}`),
        correct ? seconds(timeMs, 2) : '✗',
      ),
    ),
  )
  setText(byId('nextBtn'), isLast ? '▸ See Results' : '▸ Next Player')
  showPile('roundSummaryScreen', result, photo)
}

/** An opponent's time is known on their phone only. */
const timeOf = ({ total }: PlayerResult) => (total === undefined ? '' : `${seconds(total, 2)}s`)

export function showLeaderboard(results: PlayerResult[], byHits: boolean) {
  const ranking = ranked(results, byHits)
  // The list must hold at least one result, as the first of the ranking is read without a check.
  const champion = ranking[0]!
  const hits = champion.correctCount
  byId('trophy').replaceChildren(sign(hits >= 8 ? '🏆' : hits >= 5 ? '⚡' : '😅'))
  setText(byId('finalName'), `${champion.playerName.toUpperCase()} WINS!`)
  // Without a total, two spaces would meet before the last ◆; the replacement leaves one.
  setText(byId('championLine'), `◆ champion ${timeOf(champion)} ◆`.replace('  ', ' '))
  byId('leaderboard').replaceChildren(
    ...ranking.map((result, n) => {
      const name = element('b', '', result.playerName)
      if (!n) name.append(element('i', '', 'CHAMPION'))
      // An unknown time is an empty string and is dropped here, so no lone separator stands before
      // the hits.
      const figures = [timeOf(result), `${result.correctCount}/${TOTAL_ROUNDS} hits`].filter(Boolean)
      // Medals reach down to third place; the fourth, n = 3, shows #4 and finds no class name
      // below.
      const rank = element('span', 'rank', MEDALS[n] ? sign(MEDALS[n]) : `#${n + 1}`)
      return element(
        'li',
        ['gold', 'silver', 'bronze'][n],
        rank,
        name,
        element('span', '', figures.join(' · ')),
      )
    }),
  )
  byId('awards').replaceChildren(...awardsOf(results).map(awardRow))
  showPile('finalScreen', champion)
}
