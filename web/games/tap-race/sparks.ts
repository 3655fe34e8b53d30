/*
 * Lets small sparks climb the screen inside a container that is handed to the caller, who has to
 * put it into the page.
 */
import { element } from '#web/frame/dom.ts'
import { isCalm } from '../kit/motion.ts'

const EVERY_MS = 1100
const GONE_MS = 13_000
const between = (low: number, high: number) => low + (high - low) * Math.random()

/** Now and then a spark rises through the lobby, while somebody sees it. */
export function risingSparks(isSeen: () => boolean) {
  const air = element('div', 'sparks')
  setInterval(() => {
    if (document.hidden || isCalm() || !isSeen()) return
    const spark = element('i')
    const size = `${between(2, 5)}px`
    Object.assign(spark.style, { left: `${between(0, 100)}%`, width: size, height: size })
    air.append(spark)
    spark.animate([{ opacity: 0.9 }, { translate: '0 calc(-100dvh - 12px)', opacity: 0.2 }], {
      duration: between(7000, 12_000),
      fill: 'forwards',
    })
    // The longest rise takes 12 s, so after 13 s a spark is removed only once it has ended.
    setTimeout(() => spark.remove(), GONE_MS)
  }, EVERY_MS)
  return air
}
