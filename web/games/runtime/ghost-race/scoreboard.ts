/*
 * Draws the players of a race as rows, both in the live scoreboard and in the final ranking. Each
 * call replaces all the rows, so the lists hold no state between draws.
 */
import type { GamePlayer } from '#core/globals/games.ts'
import { clock } from '#core/time/clock.ts'
import { element } from '#web/frame/dom.ts'

/**
 * Places count from 1, so leaving the place out is the only way the callers get a row without a
 * number.
 */
function row(player: GamePlayer, className: string, place?: number) {
  const dot = element('span', 'dot')
  dot.style.background = player.color
  const line = element('div', className)
  if (place) line.append(element('span', 'place', `#${place}`))
  line.append(dot, element('span', 'name', player.name), element('span', 'score', String(player.score)))
  return line
}

export function drawScoreboard(players: GamePlayer[], timeLeft: number) {
  document
    .getElementById('scoreboardBody')!
    .replaceChildren(...players.map(player => row(player, player.kind)))
  document.getElementById('timerEl')!.textContent = clock(Math.max(0, timeLeft))
}

/** The best first; on equal scores the person stays ahead of the bots. */
export function drawResults(players: GamePlayer[]) {
  // Sorts a copy, as the roster's order must stay. The sort is stable, so a host who was added
  // first keeps the lead on a tie.
  const ranked = [...players].sort((a, b) => b.score - a.score)
  document
    .getElementById('resultsList')!
    .replaceChildren(...ranked.map((player, n) => row(player, n ? '' : 'winner', n + 1)))
}
