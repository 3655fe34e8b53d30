import { element } from '#web/frame/dom.ts'

const COUNT = 24
const between = (low: number, high: number) => low + (high - low) * Math.random()

/** What the storm leaves in the air: it drifts down all over the page. */
export const driftingSparks = () =>
  element(
    'div',
    'sparks',
    ...Array.from({ length: COUNT }, (_, n) => {
      const spark = element('i', n % 2 ? 'magenta' : 'indigo')
      spark.style.left = `${between(0, 100)}%`
      spark.style.animationDuration = `${between(9, 19)}s`
      spark.style.animationDelay = `${between(0, 12)}s`
      return spark
    }),
  )
