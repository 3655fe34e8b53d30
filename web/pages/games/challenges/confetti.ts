/*
 * Throws a burst of coloured scraps into the confetti container, if the page has one, and clears
 * them away after `FLIGHT`. The script only draws a random colour and random `--cx`, `--cy` and
 * `--cr` values for each piece.
 */
import { element } from '#web/frame/dom.ts'
import './confetti.css'

const PIECES = 24
/** Milliseconds. */
const FLIGHT = 1200
const COLOURS = ['#ec1380', '#f5a524', '#22c55e', '#60a5fa', '#a855f7', '#ff8cc3']

const between = (from: number, to: number) => from + Math.random() * (to - from)

export function burstConfetti() {
  const layer = document.getElementById('confetti-container')
  if (!layer) return
  const pieces = Array.from({ length: PIECES }, () => {
    const piece = element('i', 'games-confetti-piece')
    piece.style.background = COLOURS[Math.floor(Math.random() * COLOURS.length)]!
    piece.style.setProperty('--cx', `${between(-100, 100)}px`)
    // Negative throughout, from -350 to -50 pixels.
    piece.style.setProperty('--cy', `${between(-350, -50)}px`)
    piece.style.setProperty('--cr', `${between(-360, 360)}deg`)
    return piece
  })
  layer.append(...pieces)
  setTimeout(() => {
    // Removes this burst's own pieces only, so an overlapping burst keeps its own.
    for (const piece of pieces) piece.remove()
  }, FLIGHT)
}
