import { element } from '#web/frame/dom.ts'
import { pick } from './arrival.ts'

const BURSTS = ['💥', '✨', '⭐', '🌟', '💫', '🎉']
const STARS = ['⭐', '✨', '💫']

/** Something that plays its one animation above the page and is gone. */
function pop(className: string, emoji: string, x: number, y: number, delay = 0) {
  const made = element('span', className, emoji)
  made.ariaHidden = 'true'
  Object.assign(made.style, { left: `${x}px`, top: `${y}px`, animationDelay: `${delay}s` })
  made.addEventListener('animationend', () => made.remove())
  document.body.append(made)
}

export function spawnBurst(x: number, y: number) {
  pop('poke-burst', pick(BURSTS), x - 20, y - 20)
  for (let n = 0; n < 5; n++)
    pop('star-pop', STARS[n % 3]!, x + (Math.random() - 0.5) * 100, y + (Math.random() - 0.5) * 65, n * 0.08)
}
