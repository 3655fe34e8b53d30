/** A place on the screen in pixels, from the photo's middle. */
export interface Point {
  x: number
  y: number
}
/** How a photo is drawn: enlarged, and moved by that many pixels. */
export interface Zoom extends Point {
  scale: number
}

const LARGEST = 4
const TAPPED = 2
/** Below this, a photo counts as whole. */
const ZOOMED = 1.1

export const whole: Readonly<Zoom> = { scale: 1, x: 0, y: 0 }
export const isZoomed = ({ scale }: Pick<Zoom, 'scale'>): boolean => scale > ZOOMED

const clamp = (value: number, most: number) => Math.min(most, Math.max(-most, value))

/** Enlarges to `scale` so that what lay at `from` lies at `to`. No edge of the photo's frame comes inside the screen. */
function enlarge(zoom: Zoom, wanted: number, from: Point, to: Point, frame: Point): Zoom {
  const scale = Math.min(LARGEST, Math.max(1, wanted))
  const ratio = scale / zoom.scale
  return {
    scale,
    x: clamp(to.x - (from.x - zoom.x) * ratio, ((scale - 1) * frame.x) / 2),
    y: clamp(to.y - (from.y - zoom.y) * ratio, ((scale - 1) * frame.y) / 2),
  }
}

const distance = ([a, b]: [Point, Point]) => Math.hypot(a.x - b.x, a.y - b.y)
const middle = ([a, b]: [Point, Point]): Point => ({ x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 })

/** Two fingers went from one pair of places to another: the photo keeps to them. `frame` is the screen's size. */
export function pinch(zoom: Zoom, from: [Point, Point], to: [Point, Point], frame: Point): Zoom {
  const wanted = (zoom.scale * distance(to)) / (distance(from) || 1)
  return enlarge(zoom, wanted, middle(from), middle(to), frame)
}

/** A double tap enlarges what lies under the finger, or shows the whole photo again. */
export const doubleTap = (zoom: Zoom, at: Point, frame: Point): Zoom =>
  isZoomed(zoom) ? whole : enlarge(whole, TAPPED, at, at, frame)
