import { element } from '#web/frame/dom.ts'
import { fillPage } from './canvas.ts'
import { frameLoop } from './frame-loop.ts'
import { isCalm } from './motion.ts'
import { type Box, fade, glow, gradient, picture, type Surface } from './paint.ts'

export interface Point {
  x: number
  y: number
}

export interface Flight {
  what: HTMLCanvasElement
  /** Page pixels. */
  width: number
  height: number
  from: Point
  to: Point
  /** Of the light around it. */
  colour: string
}

/** Something that lives for a moment; `age` runs from 0 to 1. */
interface Effect {
  ms: number
  left: number
  draw: (surface: Surface, age: number) => void
  then?: () => void
}

const once = <T>(make: (colour: string) => T) => {
  const made = new Map<string, T>()
  return (colour: string) => made.get(colour) ?? made.set(colour, make(colour)).get(colour)!
}
/** A strip of light, bright along its middle, that fades at both ends. */
const beamOf = once(colour =>
  picture(
    256,
    32,
    surface => {
      const soft = [fade(colour, 0), fade(colour, 0.36), '#fff', fade(colour, 0.36), fade(colour, 0)]
      surface.fillStyle = gradient(
        surface,
        [0, 0, 0, 32],
        ...soft.map((tone, n) => [[0, 0.3, 0.5, 0.7, 1][n]!, tone] as [number, string]),
      )
      surface.fillRect(0, 0, 256, 32)
      surface.globalCompositeOperation = 'destination-in'
      surface.fillStyle = gradient(
        surface,
        [0, 0, 256, 0],
        [0, 'rgba(0,0,0,0)'],
        [0.25, '#000'],
        [0.75, '#000'],
        [1, 'rgba(0,0,0,0)'],
      )
      surface.fillRect(0, 0, 256, 32)
    },
    1,
  ),
)
const trailOf = once(colour =>
  picture(
    1,
    64,
    surface => {
      surface.fillStyle = gradient(surface, [0, 0, 0, 64], [0, fade(colour, 0)], [1, fade(colour, 0.7)])
      surface.fillRect(0, 0, 1, 64)
    },
    1,
  ),
)
const dotOf = once(colour => picture(64, 64, surface => glow(surface, 32, 32, 32, colour, 1), 1))

/** One moment of a flight on a high curve, with its tail of light; `age` runs from 0 to 1. */
export function drawFlight(surface: Surface, flight: Flight, age: number) {
  const { what, width, height, from, to, colour } = flight
  const high = { x: (from.x + to.x) / 2, y: Math.min(from.y, to.y) - Math.abs(to.x - from.x) * 0.3 - 20 }
  const at = (t: number, axis: 'x' | 'y') =>
    (1 - t) ** 2 * from[axis] + 2 * t * (1 - t) * high[axis] + t ** 2 * to[axis]
  const gone = age ** 1.4
  surface.save()
  surface.globalCompositeOperation = 'lighter'
  for (let back = 0; back < 9; back++) {
    const t = Math.max(0, gone - back * 0.035)
    const wide = (height + 12) * (2.4 - back * 0.2)
    surface.globalAlpha = 0.5 - back * 0.05
    surface.drawImage(dotOf(colour), at(t, 'x') - wide / 2, at(t, 'y') - wide / 2, wide, wide)
  }
  surface.globalCompositeOperation = 'source-over'
  surface.globalAlpha = 1
  surface.translate(at(gone, 'x'), at(gone, 'y'))
  surface.rotate(0.5 * (gone - 0.5) * Math.sign(to.x - from.x))
  surface.drawImage(what, -width / 2, -height / 2, width, height)
  surface.restore()
}

/**
 * Beams, sparks, trails and flights over the running game, in page pixels. Everything is stamped from pictures that
 * were drawn once, on a surface that is there only while something lives on it.
 */
export function effects() {
  const canvas = element('canvas', 'game-effects')
  canvas.hidden = true
  canvas.ariaHidden = 'true'
  document.querySelector('main')!.append(canvas)
  // Light has no edges: one pixel for each of the page's is enough.
  fillPage(
    canvas,
    () => 1,
    () => {},
  )
  const surface = canvas.getContext('2d')!
  let living: Effect[] = []

  const loop = frameLoop(ms => {
    surface.clearRect(0, 0, innerWidth, innerHeight)
    const over: Effect[] = []
    for (const effect of living) {
      effect.left -= ms
      if (effect.left <= 0) over.push(effect)
      else if (effect.left < effect.ms) {
        surface.save()
        effect.draw(surface, 1 - effect.left / effect.ms)
        surface.restore()
      }
    }
    living = living.filter(effect => !over.includes(effect))
    if (!living.length) rest()
    for (const { then } of over) then?.()
  })
  function rest() {
    living = []
    loop.stop()
    canvas.hidden = true
  }
  function add(ms: number, draw: Effect['draw'], { after = 0, then }: { after?: number; then?: () => void }) {
    living.push({ ms, left: ms + after, draw, then })
    if (loop.running) return
    canvas.hidden = false
    loop.start()
  }

  return {
    /** Light along a box, reaching out on both sides. */
    beam(box: Box, colour: string, after = 0) {
      if (isCalm()) return
      const draw = (surface: Surface, age: number) => {
        const out = box.width * 0.5 * Math.min(1, age * 4)
        const high = box.height * (2 - age)
        surface.globalCompositeOperation = 'lighter'
        surface.globalAlpha = 1 - age ** 2
        surface.drawImage(
          beamOf(colour),
          box.x - out,
          box.y + (box.height - high) / 2,
          box.width + 2 * out,
          high,
        )
      }
      add(450, draw, { after })
    },
    /** What is left in the air behind something that shot down through the box. */
    trail(box: Box, colour: string) {
      if (isCalm()) return
      const draw = (surface: Surface, age: number) => {
        surface.globalAlpha = 1 - age
        surface.drawImage(trailOf(colour), box.x, box.y, box.width, box.height)
      }
      add(180, draw, {})
    },
    /** Sparks that fly apart, `reach` pixels far. */
    sparks({ x, y }: Point, colour: string, count = 16, reach = 60) {
      if (isCalm()) return
      const dots = Array.from({ length: count }, () => {
        const [angle, far, size] = [7 * Math.random(), reach * (0.3 + 0.7 * Math.random()), Math.random()]
        return { x: Math.cos(angle) * far, y: Math.sin(angle) * far, size: 8 + 10 * size }
      })
      const draw = (surface: Surface, age: number) => {
        const gone = 1 - (1 - age) ** 2
        surface.globalCompositeOperation = 'lighter'
        surface.globalAlpha = 1 - age
        for (const dot of dots) {
          const size = dot.size * (1 - age / 2)
          surface.drawImage(
            dotOf(colour),
            x + dot.x * gone - size / 2,
            y + dot.y * gone - size / 2,
            size,
            size,
          )
        }
      }
      add(420, draw, {})
    },
    /** A small picture flies from one place to another; `then` runs when it lands. */
    fly(flight: Flight, then?: () => void) {
      if (isCalm()) return then?.()
      add(420, (surface, age) => drawFlight(surface, flight, age), { then })
    },
    clear: rest,
  }
}
export type Effects = ReturnType<typeof effects>
