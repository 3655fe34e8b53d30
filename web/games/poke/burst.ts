import { element } from '#web/frame/dom.ts'
import { byId } from '../kit/dom.ts'
import { pick } from './arrival.ts'

const BURSTS = ['💥', '✨', '⭐', '🌟', '💫', '🎉']
const STARS = ['⭐', '✨', '💫']

/** Plays its one animation. */
function pop(className: string, emoji: string, x: number, y: number, delay = 0) {
  const made = element('span', className, emoji)
  Object.assign(made.style, { left: `${x}px`, top: `${y}px`, animationDelay: `${delay}s` })
  return made
}

export function spawnBurst(x: number, y: number) {
  const near = (at: number, spread: number) => at + (Math.random() - 0.5) * spread
  const stars = Array.from({ length: 5 }, (_, n) =>
    pop('star-pop', STARS[n % 3]!, near(x, 100), near(y, 65), n * 0.08),
  )
  // Removed in one go: each change of the page costs a slow phone a frame.
  const all = element('div', '', pop('poke-burst', pick(BURSTS), x - 20, y - 20), ...stars)
  stars.at(-1)!.addEventListener('animationend', () => all.remove())
  byId('bursts').append(all)
}
