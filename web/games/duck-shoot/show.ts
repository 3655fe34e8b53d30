import { element } from '#web/frame/dom.ts'
import { byId } from '../kit/dom.ts'
import { isCalm } from '../kit/motion.ts'
import { clamp } from '../kit/numbers.ts'
import { picture } from '../kit/paint.ts'
import { whenIdle } from '../kit/when-idle.ts'
import type { Hunt } from './hunt.ts'
import { drawReeds, drawScenery, type Hour, SUN } from './scenery.ts'
import { SHAKE_SECS } from './tables.ts'

const REEDS = 96

/** A picture of its own for every hour: the later ones lie above and fade in. A match's result shows the last one. */
function hourPictures() {
  const hours: [Hour, HTMLCanvasElement][] = [
    ['noon', element('canvas')],
    ['afternoon', element('canvas', 'afternoon')],
    ['dusk', element('canvas', 'lit')],
  ]
  const root = element('div', 'game-world', ...hours.map(([, canvas]) => canvas))
  root.ariaHidden = 'true'
  document.querySelector('main')!.prepend(root)
  const paint = async () => {
    const [width, height] = [innerWidth, innerHeight]
    for (const [hour, canvas] of hours) {
      const drawn = picture(width, height, surface => drawScenery(surface, width, height, hour))
      // A finished picture is handed over to the screen only once.
      canvas.getContext('bitmaprenderer')!.transferFromImageBitmap(await createImageBitmap(drawn))
    }
  }
  return { root, paint }
}

/** The place around the birds, the reeds in front, and how all of it answers. */
export function show() {
  const { root, paint } = hourPictures()
  const field = byId('field')
  const flare = byId('flare')
  const reeds = byId<HTMLCanvasElement>('reeds')
  let day = -1
  let shaken = false

  const growReeds = () => {
    const drawn = picture(innerWidth, REEDS, surface => drawReeds(surface, innerWidth, REEDS))
    Object.assign(reeds, { width: drawn.width, height: drawn.height })
    reeds.getContext('2d')!.drawImage(drawn, 0, 0)
  }
  // The lobby stands before it: it is drawn when the page has nothing better to do.
  const later = whenIdle(() => {
    void paint()
    growReeds()
  })
  addEventListener('resize', later)
  later()

  return {
    /** Nothing is painted anew while the sun has hardly moved. */
    setDay(next: number) {
      const rounded = Math.round(next * 200) / 200
      if (rounded === day) return
      day = rounded
      // Nothing of it is seen any more, and laying it under the others in every frame costs time.
      ;(root.firstElementChild as HTMLElement).hidden = day >= 0.5
      root.style.setProperty('--afternoon', String(clamp((day - 0.2) / 0.3, 0, 1)))
      root.style.setProperty('--dusk', String(clamp(2 * day - 1, 0, 1)))
      field.style.setProperty('--sun-y', `${100 * (SUN.y + SUN.sinks * day)}%`)
    },
    /** The sun flares up at a great moment. */
    flare(strength = 1) {
      if (!isCalm()) flare.animate({ opacity: [0, strength, 0], offset: [0, 0.1, 1] }, 980)
    },
    /** The whole picture trembles; it comes nearer by as much, so that its edges stay outside. */
    shake({ shakeT, worldT }: Hunt) {
      const strength = isCalm() ? 0 : shakeT / SHAKE_SECS
      if (!strength && !shaken) return
      shaken = strength > 0
      const [x, y] = [7 * strength * Math.sin(73 * worldT), 6 * strength * Math.cos(67 * worldT)]
      const moved = shaken ? `translate(${x}px, ${y}px) scale(${1 + 0.05 * strength})` : ''
      for (const layer of [root, field]) layer.style.transform = moved
    },
  }
}
