import type { GamePerfGovernor } from '#core/globals/games.ts'

/** Pixels of the drawing surface for each pixel of the page, by quality level. */
const SCALES = [1, 1.5, 2]

/** A surface of a fixed size in page pixels. Drawing keeps page pixels at every quality. */
export function sizeCanvas(canvas: HTMLCanvasElement, width: number, height: number, scale: number) {
  canvas.width = Math.round(width * scale)
  canvas.height = Math.round(height * scale)
  canvas.style.width = `${width}px`
  canvas.style.height = `${height}px`
  canvas.getContext('2d')!.setTransform(scale, 0, 0, scale, 0, 0)
}

/**
 * A surface that fills the page. The inline place and width tell the app's player to leave it unscaled.
 * `resized` runs at once and whenever the window changes.
 */
export function fillPage(
  canvas: HTMLCanvasElement,
  scale: () => number,
  resized: (w: number, h: number) => void,
) {
  Object.assign(canvas.style, { position: 'fixed', left: '0', top: '0' })
  const place = () => {
    sizeCanvas(canvas, innerWidth, innerHeight, scale())
    canvas.style.width = '100vw'
    canvas.style.height = '100dvh'
    resized(innerWidth, innerHeight)
  }
  addEventListener('resize', place)
  place()
  return place
}

export interface Quality {
  readonly level: number
  /** Never above the display's own. */
  readonly scale: number
  /** Once for each drawn frame of a run. */
  frame(now: number): void
  reset(): void
}

/** Draws as finely as the phone can hold 60 frames a second. `apply` runs at once and at every change. */
export function quality(storageKey: string, apply: (quality: Quality) => void): Quality {
  let level = SCALES.length - 1
  let governor: GamePerfGovernor | undefined
  const own: Quality = {
    get level() {
      return level
    },
    get scale() {
      return Math.min(SCALES[level]!, devicePixelRatio || 1)
    },
    frame: now => governor?.frame(now),
    reset: () => governor?.reset(),
  }
  const change = (next: number) => {
    level = next
    apply(own)
  }
  governor = window.GamePerf?.create({ storageKey, levels: SCALES.length, apply: change })
  if (!governor) change(level)
  return own
}
