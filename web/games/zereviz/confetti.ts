/*
 * Makes the pieces, lets the browser animate each at its own pace and clears them all away
 * together. Nothing happens where motion is unwanted.
 */
import { element } from '#web/frame/dom.ts'
import { isCalm } from '../kit/motion.ts'
import { pick } from './chance.ts'

const COLOURS = ['#ec1380', '#d9116a', '#ffb020', '#38bdf8', '#faf8fc']
/**
 * Longer than the slowest piece needs: 500 of delay and 3600 of falling make 4100.
 */
const LIVES_MS = 4500

/** Little pieces of paper fall over the page. */
export function spawnConfetti(count = 40) {
  if (isCalm()) return
  const pieces = Array.from({ length: count }, () => {
    const piece = element('i', 'confetti')
    piece.ariaHidden = 'true'
    Object.assign(piece.style, {
      left: `${100 * Math.random()}%`,
      background: pick(COLOURS),
      borderRadius: Math.random() < 0.5 ? '50%' : '',
    })
    // The empty first frame stands for the piece's own style.
    piece.animate([{}, { translate: '0 calc(110vh + 20px)', rotate: '720deg', opacity: 0.2 }], {
      duration: 1800 + 1800 * Math.random(),
      delay: 500 * Math.random(),
      fill: 'forwards',
    })
    return piece
  })
  document.body.append(...pieces)
  setTimeout(() => {
    for (const piece of pieces) piece.remove()
  }, LIVES_MS)
}
