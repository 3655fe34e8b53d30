import { element } from '#web/frame/dom.ts'
import { sizeCanvas } from '../kit/canvas.ts'
import { bulbPairs, drawBulb, drawFrame, litPairs } from './bulbs.ts'

/** Pixels that the lamps shine beyond the frame. No more: the app scales down what is wider than the page. */
const SHINE = 8

/** The mirror's frame around an element, with lamps that light up by a share from 0 to 1. */
export function mirrorFrame(around: HTMLElement) {
  const canvas = element('canvas', 'mirror-frame')
  canvas.ariaHidden = 'true'
  around.append(canvas)
  const surface = canvas.getContext('2d')!
  let pairs: ReturnType<typeof bulbPairs> = []
  let band = 0
  let share = 0
  let on = 0

  function lay() {
    const { clientWidth: width, clientHeight: height } = around
    if (!width || !height) return
    band = Number.parseFloat(getComputedStyle(around).paddingTop)
    const corner = Number.parseFloat(getComputedStyle(around).borderTopLeftRadius)
    const frame = { x: SHINE, y: SHINE, width, height, corner, band }
    sizeCanvas(canvas, width + 2 * SHINE, height + 2 * SHINE, Math.min(2, devicePixelRatio || 1))
    drawFrame(surface, frame)
    pairs = bulbPairs(frame)
    on = litPairs(pairs.length, share)
    for (let n = 0; n < pairs.length; n++) stamp(n)
  }
  function stamp(n: number) {
    for (const bulb of pairs[n]!) drawBulb(surface, bulb, band, n < on)
  }
  new ResizeObserver(lay).observe(around)

  return {
    light(next: number) {
      share = next
      const before = on
      on = litPairs(pairs.length, share)
      if (on < before) return lay()
      for (let n = before; n < on; n++) stamp(n)
    },
  }
}
