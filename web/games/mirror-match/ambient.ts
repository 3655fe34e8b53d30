import { element } from '#web/frame/dom.ts'
import { isCalm } from '../kit/motion.ts'

const SPARKLES = 14
const CONFETTI = ['#ffd479', '#ff5fa2', '#5fd0ff', '#ff8c42', '#a78bff', '#64ff8e']
const GONE_MS = 4500

const between = (low: number, high: number) => low + (high - low) * Math.random()

/** Dust that catches the light, all over the page. */
export function initSparkles(): HTMLElement {
  const dots = Array.from({ length: SPARKLES }, () => {
    const dot = element('i')
    dot.style.left = `${between(0, 100)}%`
    dot.style.top = `${between(0, 100)}%`
    dot.style.animationDuration = `${between(4, 9)}s`
    dot.style.animationDelay = `${between(0, 5)}s`
    return dot
  })
  return element('div', 'sparkles', ...dots)
}

export function spawnConfetti(count: number) {
  if (isCalm()) return
  const pieces = Array.from({ length: count }, () => {
    const piece = element('i')
    piece.style.left = `${between(0, 100)}%`
    piece.style.background = CONFETTI[Math.floor(Math.random() * CONFETTI.length)]!
    if (Math.random() < 0.5) piece.style.borderRadius = '50%'
    return piece
  })
  const shower = element('div', 'confetti', ...pieces)
  shower.ariaHidden = 'true'
  document.querySelector('main')!.append(shower)
  for (const piece of pieces)
    piece.animate([{ transform: 'none' }, { transform: 'translateY(calc(100vh + 40px)) rotate(720deg)' }], {
      duration: 1000 * between(1.8, 3.6),
      delay: 1000 * between(0, 0.5),
      easing: 'cubic-bezier(0.3, 0.1, 0.7, 1)',
      fill: 'both',
    })
  setTimeout(() => shower.remove(), GONE_MS)
}
