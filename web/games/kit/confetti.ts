/*
 * Each call builds a shower of its own in the page's `main`, lets the pieces fall and removes them
 * together by one timer, so showers may overlap.
 */
import { element } from '#web/frame/dom.ts'
import { isCalm } from './motion.ts'
import './confetti.css'

const COLOURS = ['#ec1380', '#d9116a', '#ffb020', '#38bdf8', '#faf8fc']
/**
 * Must outlast the slowest piece: 500 ms of delay and 3600 ms of fall make 4100.
 */
const GONE_MS = 4500
const between = (low: number, high: number) => low + (high - low) * Math.random()

/** Little pieces of paper fall over the page. */
export function spawnConfetti(count: number, colours = COLOURS) {
  if (isCalm()) return
  const pieces = Array.from({ length: count }, () => {
    const piece = element('i')
    piece.style.left = `${between(0, 100)}%`
    piece.style.background = colours[Math.floor(colours.length * Math.random())]!
    if (Math.random() < 0.5) piece.style.borderRadius = '50%'
    return piece
  })
  const shower = element('div', 'confetti', ...pieces)
  shower.ariaHidden = 'true'
  document.querySelector('main')!.append(shower)
  // Filling both ways holds a piece at its start through the delay, and below the window until the
  // shower is removed.
  for (const piece of pieces)
    piece.animate([{ transform: 'none' }, { transform: 'translateY(calc(100vh + 40px)) rotate(720deg)' }], {
      duration: between(1800, 3600),
      delay: between(0, 500),
      fill: 'both',
    })
  setTimeout(() => shower.remove(), GONE_MS)
}
