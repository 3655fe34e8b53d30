/*
 * Writes clock, scores and the goals needed to win into the page, and shows a hint that goes away
 * after four seconds.
 */
import { byId, setText } from '../kit/dom.ts'
import { type Game, WIN_GOALS } from './game.ts'

const time = byId('timeLeft')
const host = byId('hostScore')
const rival = byId('rivalScore')
setText(byId('winGoals'), WIN_GOALS)

export function updateHud({ timeLeft, scoreHost, scoreRival }: Game) {
  // Rounded up, so 0 stands there only once the time is out: 0.2 still shows 1.
  setText(time, Math.max(0, Math.ceil(timeLeft)))
  time.classList.toggle('warning', timeLeft < 10)
  setText(host, scoreHost)
  setText(rival, scoreRival)
}

const HINT_MS = 4000
const hint = byId('hint')
let hintTimer: ReturnType<typeof setTimeout> | undefined

export function showHint() {
  hint.classList.add('visible')
  clearTimeout(hintTimer)
  hintTimer = setTimeout(dismissHint, HINT_MS)
}
export function dismissHint() {
  clearTimeout(hintTimer)
  hint.classList.remove('visible')
}
