/*
 * Fills the page shown at the end of a round: score card, totals, the other player's row, the
 * planets scene and the line about the best round. `fillClubhouse` writes what the own round alone
 * decides, and draws the planets itself just when there is no bot. With a bot, `showBot` has to
 * follow it: it draws the planets, and it writes the winner into `goSub`, which `fillClubhouse`
 * would otherwise overwrite.
 */
import { element, icon } from '#web/frame/dom.ts'
import { byId, setText } from '../kit/dom.ts'
import { face } from '../kit/faces.ts'
import { ownFace } from '../kit/own-face.ts'
import { scoreScene } from '../kit/score-scene.ts'
import { botTotal } from './bot.ts'
import { HOLES } from './course.ts'
import { drawPlanets } from './planets.ts'
import { offerBest, readAces, readBest } from './records.ts'
import { type Round, totalStrokes } from './round.ts'
import { againstPar, cardClass, inStrokes } from './scoring.ts'

export interface Other {
  name: string
  /** Nothing while they still play. */
  total?: number
}

function fillCard({ holeScores }: Round) {
  const cells = HOLES.map((_, n) =>
    element(
      'li',
      cardClass(n, holeScores[n]),
      element('span', 'unseen', 'Hole '),
      element('small', '', String(n + 1)),
      element('b', '', String(holeScores[n] ?? '-')),
    ),
  )
  // Replaces all cells at once, so a second filling doesn't add a second card.
  byId('scorecard').replaceChildren(...cells)
}

/** The other one's row; filled in again when they come in. */
export function showOther(other?: Other) {
  // With no other player the row is hidden and its old texts stay in it, unseen.
  byId('goPeerRow').classList.toggle('hidden', !other)
  if (!other) return
  setText(byId('goPeerName'), other.name)
  setText(byId('goPeerTotal'), other.total === undefined ? 'still playing…' : inStrokes(other.total))
}

/** The bot's row, and who has won as soon as it is known. */
export function showBot(round: Round) {
  const { bot } = round
  if (!bot) return showOther()
  const { name, tint } = bot.def
  const [own, total] = [totalStrokes(round), botTotal(bot)]
  // Until the bot has finished, `total` holds just its strokes so far, so the row is told nothing
  // and says that they still play.
  showOther({ name, total: bot.finished ? total : undefined })
  const standings = [{ score: own, face: ownFace() }]
  if (bot.finished) {
    // Fewer strokes win: 50 against the bot's 54 gives "You win!".
    const won = own < total ? 'You win!' : own > total ? `${name} wins` : 'Tied'
    setText(byId('goSub'), `${againstPar(own)} · ${won}`)
    const botFace = face('')
    botFace.append(icon('smart_toy'))
    botFace.style.color = tint
    standings.push({ score: total, face: botFace })
  }
  showPlanets(standings)
}

/**
 * Needs a `.score-scene` inside `gameOver` already, whose place the new one takes.
 */
const showPlanets = (standings: { score: number; face: HTMLElement }[]) =>
  byId('gameOver').querySelector('.score-scene')!.replaceWith(scoreScene(drawPlanets, standings))

/** The end of a round; tells whether it was the best one so far. */
export function fillClubhouse(round: Round): boolean {
  const total = totalStrokes(round)
  setText(byId('goTitle'), 'CLUBHOUSE')
  setText(byId('goSub'), againstPar(total))
  setText(byId('goHostTotal'), inStrokes(total))
  fillCard(round)
  if (!round.bot) showPlanets([{ score: total, face: ownFace() }])

  const isBest = offerBest(total)
  const aces = readAces()
  const best = isBest ? `NEW BEST ROUND — ${total} strokes` : `Best round: ${readBest()} strokes`
  const line = byId('bestLine')
  setText(line, best + (aces ? ` · ${aces} career ace${aces === 1 ? '' : 's'}` : ''))
  line.className = isBest ? 'new' : ''
  return isBest
}
