import { element } from '#web/frame/dom.ts'

const DROPS = 46
const between = (low: number, high: number) => low + Math.random() * (high - low)

/** Each streak is a small layer that only moves: rain costs the page no frames. */
export function initRain(container: HTMLElement | null) {
  if (!container) return
  const drops = Array.from({ length: DROPS }, () => {
    const drop = element('i')
    Object.assign(drop.style, {
      left: `${between(0, 100)}%`,
      opacity: String(between(0.3, 0.8)),
      animationDuration: `${between(0.4, 0.9)}s`,
      animationDelay: `${between(0, 2)}s`,
    })
    return drop
  })
  container.replaceChildren(...drops)
}
