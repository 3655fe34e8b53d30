import { isCalm } from '../kit/motion.ts'
import { drawSky, type Sky } from './sky.ts'

/** The still sky behind everything: two pictures, of which the upper one fades in when the time of the day moves on. */
export function skyLayer([below, above]: HTMLCanvasElement[], flare: HTMLElement) {
  let shown: Sky | undefined
  let [width, height] = [0, 0]
  const paint = (canvas: HTMLCanvasElement, sky: Sky) => drawSky(canvas.getContext('2d')!, width, height, sky)
  return {
    /** The sky answers a great moment. */
    flare() {
      if (!isCalm()) flare.animate({ opacity: [0, 1, 0], offset: [0, 0.1, 1] }, 980)
    },
    size(wide: number, high: number) {
      ;[width, height] = [wide, high]
      // Light has no edges: one pixel for each of the page's is enough.
      for (const canvas of [below!, above!]) Object.assign(canvas, { width, height })
      if (shown) for (const canvas of [below!, above!]) paint(canvas, shown)
    },
    show(sky: Sky, fadeMs = 900) {
      if (shown?.time === sky.time && shown.share === sky.share) return
      paint(below!, shown ?? sky)
      paint(above!, sky)
      shown = sky
      above!.animate({ opacity: [0, 1] }, isCalm() ? 120 : fadeMs)
    },
  }
}
