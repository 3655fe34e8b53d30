/*
 * Fills the panel at the end of a match from the ranked snakes: headline, button text and one row
 * with a bar for each snake. fillResults ranks once and takes the own place, the values and the
 * rows from that one list, so they can't disagree. What counts as worth depends on the mode,
 * length in survival and score otherwise, and showOwn follows the same rule.
 */
import { element, icon } from '#web/frame/dom.ts'
import { byId, setText } from '../kit/dom.ts'
import { showScore } from '../kit/score-scene.ts'
import type { Arena } from './arena.ts'
import { coils } from './coils.ts'
import { ranked } from './match.ts'
import type { Snake } from './snake.ts'

const words = (arena: Arena, place: number, count: number): [title: string, sub: string] => {
  const { score } = arena.host!
  if (arena.mode === 'survival')
    return place === 1 ? ['YOU WIN!', 'Last snake standing!'] : ['GAME OVER', `Placed #${place} of ${count}`]
  return place === 1
    ? ['YOU WIN!', `${score} orbs — top of the arena!`]
    : ["TIME'S UP", `Final score: ${score} orbs`]
}

/** Every snake as long as what it is worth. */
function row({ name, isHost, colorA }: Snake, place: number, value: number, most: number) {
  const rank = element('span', 'rank', place === 1 ? icon('crown') : `#${place}`)
  const bar = element('span', 'bar', element('i'))
  const made = element('li', '', rank, element('span', 'name', name), bar, element('b', '', String(value)))
  made.classList.toggle('winner', place === 1)
  made.classList.toggle('own', isHost)
  made.style.setProperty('--colour', colorA)
  // A snake worth 10 beside a best of 40 gets 0.25; when nobody has anything, 0 instead of a
  // division by zero.
  made.style.setProperty('--share', String(most ? value / most : 0))
  return made
}

/** The own worth as a thing: points, in survival the length. */
export function showOwn({ mode, host }: Arena) {
  const { colorA, length, score } = host!
  showScore(coils(colorA), mode === 'survival' ? length : score)
}

/** Fills the panel; tells whether the player has won. */
export function fillResults(arena: Arena, inRoom: boolean): boolean {
  const snakes = ranked(arena)
  // Found by identity, so the ranking has to contain the very object that is the arena's host.
  const place = 1 + snakes.indexOf(arena.host!)
  const [title, sub] = words(arena, place, snakes.length)
  setText(byId('goTitle'), title)
  setText(byId('goSub'), sub)
  setText(byId('rematchBtn'), inRoom ? 'LEAVE ROOM' : 'PLAY AGAIN')
  byId('gameOver').classList.toggle('won', place === 1)
  const values = snakes.map(snake => (arena.mode === 'survival' ? snake.length : snake.score))
  // Not simply the first value: survival ranks by who lasted, and a longer snake may be out
  // already.
  const most = Math.max(...values)
  byId('resultsList').replaceChildren(...snakes.map((snake, n) => row(snake, n + 1, values[n]!, most)))
  return place === 1
}
