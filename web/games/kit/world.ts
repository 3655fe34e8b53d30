import { element } from '#web/frame/dom.ts'
import { isCalm } from './motion.ts'
import { picture, type Surface } from './paint.ts'
import { whenIdle } from './when-idle.ts'

/** Draws the place around the board, over the whole window; `lit` is how it looks at the best moment. */
export type DrawWorld = (surface: Surface, width: number, height: number, lit: boolean) => void

/**
 * The place in which a game is played: two still pictures, one above the other. Success lights it up, which only
 * changes how much of the upper one is seen.
 */
export function world(draw: DrawWorld) {
  const [still, lit] = [element('canvas'), element('canvas', 'lit')]
  const root = element('div', 'game-world', still, lit)
  root.ariaHidden = 'true'
  document.querySelector('main')!.prepend(root)

  const paint = async () => {
    const [width, height] = [innerWidth, innerHeight]
    for (const canvas of [still, lit]) {
      const drawn = picture(width, height, surface => draw(surface, width, height, canvas === lit))
      // A surface that can be drawn on is handed over anew in every frame of the page, a finished picture only once.
      canvas.getContext('bitmaprenderer')!.transferFromImageBitmap(await createImageBitmap(drawn))
    }
  }
  // The lobby stands before it: it is drawn when the page has nothing better to do.
  const later = whenIdle(paint)
  addEventListener('resize', later)
  later()

  return {
    /** The place looks different now. */
    redraw: paint,
    /** The world answers a success; `strength` 0 to 1. */
    light(strength = 1) {
      if (isCalm()) return
      // From what is seen of it now, and back.
      const frames = [{}, { opacity: strength, offset: 80 / 980 }, {}]
      lit.animate(frames, { duration: 980, easing: 'ease-out' })
    },
    /** It stays lit, behind a result, or goes back. */
    stayLit(on: boolean) {
      root.classList.toggle('stays-lit', on)
    },
  }
}
