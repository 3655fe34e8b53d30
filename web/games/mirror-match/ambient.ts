import { element } from '#web/frame/dom.ts'

const SPARKLES = 14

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

/** Colours of the pieces that rain after a good round. */
export const CONFETTI = ['#ffd479', '#ff5fa2', '#5fd0ff', '#ff8c42', '#a78bff', '#64ff8e']
