/*
 * Turns a finished field and its outcome into the panel's title, summary line and ranked table,
 * then passes one score on to the fan scene. The ranking is a sorted copy, so the field's own list
 * of players keeps its order.
 */
import { element } from '#web/frame/dom.ts'
import { byId } from '../kit/dom.ts'
import { showScore } from '../kit/score-scene.ts'
import { drawFan } from './fan.ts'
import type { Field, Outcome } from './field.ts'
import { isHuman } from './players.ts'

const TITLES: Record<Outcome, string> = { won: 'CLEARED!', late: 'OUT OF TIME', spent: 'OUT OF AMMO' }

/** Fills the panel with the level as it ended. */
export function fillResults({ players, targets, level }: Field, outcome: Outcome) {
  const isWon = outcome === 'won'
  byId('resTitle').textContent = TITLES[outcome]
  const escaped = targets.filter(({ alive }) => alive).length
  byId('resSub').textContent = isWon ? `Level ${level} done!` : `${escaped} target(s) escaped`
  // Equal scores stay in slot order, because the sort is stable.
  const order = players.toSorted((a, b) => b.score - a.score)
  byId('resRows').replaceChildren(
    ...order.map(({ slot, name, color, isBot, isRemote, score, hits }, place) => {
      const who = element('span', '', name)
      who.style.setProperty('--tint', color)
      return element(
        'tr',
        isWon && !place ? 'first' : '',
        element('th', '', isBot && !isRemote ? 'Bot ' : `Player ${slot + 1} `, who),
        element('td', '', String(score)),
        element('td', '', String(hits)),
      )
    }),
  )
  // An opponent counts as a bot here, so a duel shows this screen's own score. With bots alone the
  // best score stands in, which needs at least one player.
  showScore(drawFan, (players.find(isHuman) ?? order[0])!.score)
}
