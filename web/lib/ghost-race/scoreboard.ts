/*
 * Draws the players of a game into elements that the page must already hold: the running
 * scoreboard with its timer, and the final ranking. Both build their lines with `row` and replace
 * the old ones completely.
 */
import type { GamePlayer } from '#core/globals/games.ts'

const clock = (seconds: number) => {
  // A time below zero shows as 0:00, and 75 as 1:15. Whole seconds are expected, as only the
  // minutes are rounded down.
  const left = Math.max(0, seconds)
  return `${Math.floor(left / 60)}:${String(left % 60).padStart(2, '0')}`
}

function row(player: GamePlayer, className: string, place?: number) {
  const line = document.createElement('div')
  line.className = className
  const span = (name: string, text: string) => {
    // `textContent` keeps markup in a player's name from being parsed.
    const made = Object.assign(document.createElement('span'), { className: name, textContent: text })
    line.append(made)
    return made
  }
  if (place) span('place', `#${place}`)
  span('dot', '').style.background = player.color
  span('name', player.name)
  span('score', String(player.score))
  return line
}

export function drawScoreboard(players: GamePlayer[], timeLeft: number) {
  document
    .getElementById('scoreboardBody')!
    .replaceChildren(...players.map(player => row(player, player.kind)))
  document.getElementById('timerEl')!.textContent = clock(timeLeft)
}

/** The best first; on equal scores the person stays ahead of the bots. */
export function drawResults(players: GamePlayer[]) {
  // Sorts a copy, leaving the caller's array as it is. The sort is stable, so on equal scores the
  // order passed in decides.
  const ranked = [...players].sort((a, b) => b.score - a.score)
  document
    .getElementById('resultsList')!
    .replaceChildren(...ranked.map((player, n) => row(player, n ? '' : 'winner', n + 1)))
}
