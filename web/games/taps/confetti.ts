/*
 * Showers the page with falling pieces in random colours from the list and clears them away
 * together; when isCalm holds, nothing is made.
 */
import { element } from '#web/frame/dom.ts'
import { isCalm } from '../kit/motion.ts'

const GONE_MS = 4500
const between = (low: number, high: number) => low + (high - low) * Math.random()

/** Little pieces of paper fall over the page. */
export function spawnConfetti(count: number, colours: readonly string[]) {
  if (isCalm()) return
  const shower = element('div', 'confetti')
  shower.ariaHidden = 'true'
  document.querySelector('main')!.append(shower)
  for (let n = 0; n < count; n++) {
    const piece = element('i')
    piece.style.left = `${between(0, 100)}%`
    piece.style.background = colours[Math.floor(colours.length * Math.random())]!
    if (Math.random() < 0.5) piece.style.borderRadius = '50%'
    shower.append(piece)
    // `both` holds a piece at its start while its delay runs, and at its end until it is removed.
    piece.animate([{ transform: 'none' }, { transform: 'translateY(calc(100vh + 40px)) rotate(720deg)' }], {
      duration: between(1800, 3600),
      delay: between(0, 500),
      fill: 'both',
    })
  }
  // The last piece lands after at most 500 + 3600 = 4100 ms, before the shower goes.
  setTimeout(() => shower.remove(), GONE_MS)
}
