import { element } from '#web/frame/dom.ts'
import { sizeCanvas } from '../kit/canvas.ts'
import { byId } from '../kit/dom.ts'
import { isCalm } from '../kit/motion.ts'
import { world } from '../kit/world.ts'
import { drawLagoon, sunOf } from './lagoon.ts'
import type { Run } from './run.ts'
import { drawSlice, SEGMENTS } from './slice.ts'
import { LIVES, RUSH_SECONDS } from './tables.ts'

const FADE_MS = 700

/** The sun is a slice of orange, and says how much is left of the run: every segment is ten seconds, or half a life. */
function sunDial() {
  const [sun, before] = [element('canvas'), element('canvas')]
  const root = element('div', 'sun', sun, before)
  document.querySelector('.game-world')!.append(root)
  let shown = SEGMENTS

  function draw(canvas: HTMLCanvasElement) {
    const { x, y, r } = sunOf(innerWidth, innerHeight)
    sizeCanvas(canvas, 2 * r, r, Math.min(2, devicePixelRatio || 1))
    Object.assign(root.style, { left: `${x - r}px`, top: `${y - r}px` })
    const surface = canvas.getContext('2d')!
    surface.translate(r, r)
    surface.scale(r, r)
    drawSlice(surface, shown)
  }
  const drawBoth = () => {
    draw(sun)
    draw(before)
  }
  addEventListener('resize', drawBoth)
  drawBoth()
  return (segments: number) => {
    if (segments === shown) return
    draw(before)
    shown = segments
    draw(sun)
    before.animate({ opacity: [1, 0] }, { duration: FADE_MS, fill: 'forwards' })
  }
}

const segmentsLeft = ({ mode, lives, timeLeft }: Run) =>
  Math.ceil(SEGMENTS * (mode === 'rush' ? timeLeft / RUSH_SECONDS : lives / LIVES))

/** The place around the fruit, and how all of it answers. */
export function show() {
  const lagoon = world(drawLagoon)
  const setSun = sunDial()
  const place = document.querySelector<HTMLElement>('.game-world')!
  const washes = byId('washes')
  const [freeze, frenzy, juice] = [...washes.children] as HTMLElement[]
  const flash = byId('flash')
  const seen = new Map<HTMLElement, number>()

  /** Nothing is painted anew while it looks the same. */
  function setStrength(layer: HTMLElement, strength: number) {
    const rounded = Math.round(100 * strength) / 100
    if (seen.get(layer) === rounded) return
    seen.set(layer, rounded)
    layer.style.opacity = String(rounded)
  }

  return {
    ...lagoon,
    /** At a great result the sun rises again. */
    stayLit(on: boolean) {
      lagoon.stayLit(on)
      if (on) setSun(SEGMENTS)
    },
    /** A combo colours the lagoon with its juice. */
    pour(colour: string, strength: number) {
      lagoon.light(strength)
      if (isCalm()) return
      juice!.style.setProperty('--juice', colour)
      juice!.animate(
        { opacity: [0, 0.5 * strength, 0], offset: [0, 0.12, 1] },
        { duration: 1400, easing: 'ease-out' },
      )
    },
    /** Once a frame. */
    follow(run: Run, x: number, y: number) {
      const playing = run.phase === 'playing' || run.phase === 'ending'
      setStrength(freeze!, playing ? Math.min(0.12, 0.06 * run.powerFreeze) : 0)
      setStrength(frenzy!, playing ? Math.min(0.15, 0.08 * run.powerFrenzy) : 0)
      setStrength(flash, isCalm() ? 0 : Math.min(0.85, run.flash))
      if (run.phase !== 'over') setSun(segmentsLeft(run))
      // It comes nearer by as much, so that its edges stay outside.
      const moved = x || y ? `translate(${x}px, ${y}px) scale(1.04)` : ''
      if (place.style.transform !== moved) place.style.transform = moved
    },
  }
}
