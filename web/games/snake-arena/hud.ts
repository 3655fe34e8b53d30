/*
 * Shows the figures of a running match: time, score or survivors, length, the three best snakes
 * and the crash banner. The page elements are looked up on import, so they must exist by then.
 * `updateHud` can be called in every frame and drops calls that come too soon; it reads
 * `arena.host`, so a match has to be laid out first.
 */
import { element } from '#web/frame/dom.ts'
import { byId, setText } from '../kit/dom.ts'
import { ownFace } from '../kit/own-face.ts'
import { pace } from '../kit/pace.ts'
import type { Arena } from './arena.ts'
import { inMatch, ranked, timeLeft } from './match.ts'
import { isIn } from './peers.ts'
import type { Snake } from './snake.ts'
import { play } from './sound.ts'

const HINT_MS = 6000

const time = byId('timeLeft')
const hint = byId('hint')
const stage = hint.parentElement!
stage.querySelector('.game-hud')!.prepend(ownFace())
const due = pace(100)
let ticked = 0

/** What a snake counts for, as it is shown. */
function worthOf(arena: Arena, snake: Snake): string | number {
  if (arena.mode === 'rush') return snake.score
  return isIn(arena, snake) ? snake.length : '✕'
}

function showRanks(arena: Arena) {
  // `ranked` has put those still in before those who are out, so crosses come last in survival.
  const rows = ranked(arena)
    .slice(0, 3)
    .map((snake, n) => {
      const name = element('span', 'name', snake.name)
      const row = element('li', snake.isHost ? 'own' : '', `${n + 1} `, element('i'), name)
      row.append(element('b', '', String(worthOf(arena, snake))))
      row.style.setProperty('--colour', snake.colorA)
      return row
    })
  byId('ranks').replaceChildren(...rows)
}

/** The figures change ten times a second at most. */
export function updateHud(arena: Arena) {
  if (!due(arena.now())) return
  const left = timeLeft(arena)
  setText(time, left)
  time.classList.toggle('warning', left <= 10)
  if (left > 5) ticked = 0
  else if (left && left !== ticked) {
    ticked = left
    play('tick')
  }
  const isRush = arena.mode === 'rush'
  setText(byId('scoreLabel'), isRush ? 'SCORE' : 'ALIVE')
  setText(byId('hostScore'), isRush ? arena.host!.score : inMatch(arena).length)
  setText(byId('hostLength'), arena.host!.length)
  showRanks(arena)
  // The combo keeps its number after the streak has run out, until the next bite, so the time has
  // to be checked too.
  stage.classList.toggle('in-streak', arena.combo >= 5 && arena.now() < arena.comboExpire)
  hint.classList.toggle('faded', arena.phase === 'playing' && arena.now() - arena.startedAt > HINT_MS)
}

export const resetHud = (arena: Arena) => {
  // Without this, a new match could show the old figures until the pace allows an update.
  due.reset()
  updateHud(arena)
}

/** The banner of who has crashed; without an arena it goes. */
export function showCrash(arena?: Arena) {
  const isOut = arena?.mode === 'survival'
  const banner = byId('respawn')
  const say = (part: string, text: string) => setText(banner.querySelector<HTMLElement>(part)!, text)
  say('.crash', isOut ? 'ELIMINATED' : 'CRASHED')
  say('.resp-sub', isOut ? 'Spectating the survivors…' : 'Respawning…')
  banner.classList.toggle('hidden', !arena)
}
