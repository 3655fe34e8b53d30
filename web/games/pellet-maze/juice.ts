/*
 * Keeps two lists of short-lived effects, small squares and rising texts, in maze coordinates. Its
 * makers add to them, step moves and ages them and drops what has run out, and draw only paints.
 * Each call of juice has lists of its own.
 */
import type { Surface } from '../kit/paint.ts'
import type { Spot } from './maze.ts'
import { stampText } from './texts.ts'
import { at, mark, type View } from './walls.ts'

interface Particle extends Spot {
  /** Tiles a second. */
  vr: number
  vc: number
  /** Seconds left. */
  life: number
  colour: string
}
interface Popup extends Spot {
  text: string
  colour: string
  life: number
}

const POPUP_RISE = 1.2

/** Sparks and points that live for a moment in the maze. */
export function juice() {
  let particles: Particle[] = []
  let popups: Popup[] = []

  return {
    spark({ r, c }: Spot, colour: string, count: number) {
      // From -2 to 2 tiles a second on each axis, so in 0.35 seconds a spark gets at most 0.7
      // tiles away on either.
      const speed = () => 4 * Math.random() - 2
      for (let n = 0; n < count; n++) particles.push({ r, c, vr: speed(), vc: speed(), life: 0.35, colour })
    },
    burst({ r, c }: Spot, colour: string, count: number) {
      for (let n = 0; n < count; n++) {
        // Spreads the pieces evenly: 12 of them fly 30 degrees apart.
        const angle = (2 * Math.PI * n) / count
        particles.push({ r, c, vr: 6 * Math.sin(angle), vc: 6 * Math.cos(angle), life: 0.55, colour })
      }
    },
    popup({ r, c }: Spot, text: string, colour: string) {
      popups.push({ r: r - 0.5, c, text, colour, life: 0.9 })
    },
    step(seconds: number) {
      for (const each of particles) {
        each.life -= seconds
        each.r += each.vr * seconds
        each.c += each.vc * seconds
      }
      for (const each of popups) {
        each.life -= seconds
        each.r -= POPUP_RISE * seconds
      }
      particles = particles.filter(({ life }) => life > 0)
      popups = popups.filter(({ life }) => life > 0)
    },
    clear() {
      particles = []
      popups = []
    },
    draw(surface: Surface, view: View) {
      for (const each of particles) {
        const { x, y } = at(view, each)
        // A burst's piece starts at 2.4 * 0.55 = 1.32, so it stays opaque until about 0.42 seconds
        // are left and then fades.
        surface.globalAlpha = Math.min(1, 2.4 * each.life)
        surface.fillStyle = each.colour
        surface.fillRect(x - 1.5, y - 1.5, 3, 3)
        mark(view, x, y, 3)
      }
      const size = Math.max(11, Math.round(0.62 * view.tile))
      for (const each of popups) {
        const { x, y } = at(view, each)
        surface.globalAlpha = Math.min(1, 2 * each.life)
        stampText(surface, view, each.text, each.colour, size, x, y)
      }
      // The surface keeps its alpha, so without this whatever is painted next would be faded too.
      surface.globalAlpha = 1
    },
  }
}
export type Juice = ReturnType<typeof juice>
