/*
 * Paints each kind of bird once as three separate pictures, body, wing and head, and then puts
 * them together for any moment of the flap. `birdPictures` does the costly drawing of outlines,
 * gradients and glows; `stampBird` merely copies the results, turning and squeezing the wing. Both
 * read the same reach table, which says where a picture's edges lie, so the parts meet again at
 * the right spots. Drawing is done in units of the bird's size, facing right, with y pointing
 * down.
 */
import { glow, gradient, mix, picture, type Surface } from '../kit/paint.ts'
import type { Duck } from './flock.ts'
import { DUCK_COLORS, DUCK_TYPES, type DuckType } from './tables.ts'

/** What each part reaches around the bird's middle (the wing around its shoulder), in sizes of the bird. */
interface Reach {
  left: number
  top: number
  width: number
  height: number
}
/**
 * `left` and `top` count from the middle outwards to the picture's edges, so the head's −0.45
 * means that its picture begins to the right of the middle, at x 0.45, and ends at 2.2. Whatever
 * is drawn beyond these edges is cut off.
 */
const REACH: Record<'body' | 'wing' | 'head', Reach> = {
  body: { left: 1.9, top: 0.85, width: 3.2, height: 1.7 },
  wing: { left: 0.8, top: 1.45, width: 1.5, height: 2.1 },
  head: { left: -0.45, top: 1.2, width: 1.75, height: 1.25 },
}
/** Two glow, and one of them is larger. */
const WIDER: Partial<Record<DuckType, Partial<typeof REACH>>> = {
  golden: { body: { left: 2, top: 2.2, width: 4, height: 4 } },
  hawk: {
    body: { left: 2.2, top: 2.2, width: 4.2, height: 4 },
    wing: { left: 1, top: 1.95, width: 2, height: 2.6 },
    head: { left: -0.45, top: 1.2, width: 1.9, height: 1.25 },
  },
}
/**
 * An entry in `WIDER` replaces the whole reach of that part. Golden has one for its body alone, so
 * its wing and head fall back to `REACH`.
 */
const reachOf = (type: DuckType, part: keyof typeof REACH) => WIDER[type]?.[part] ?? REACH[part]

/** Where the wing is joined to the body. */
const SHOULDER = { x: -0.1, y: -0.15 }
const INK = '#1c2430'

interface Parts {
  body: HTMLCanvasElement
  wing: HTMLCanvasElement
  head: HTMLCanvasElement
}
export type BirdPictures = Record<DuckType, Parts>

const shape = (surface: Surface, points: [number, number][]) => {
  surface.beginPath()
  for (const [x, y] of points) surface.lineTo(x, y)
  surface.closePath()
}
const oval = (surface: Surface, x: number, y: number, rx: number, ry: number, turn = 0) => {
  surface.beginPath()
  surface.ellipse(x, y, rx, ry, turn, 0, 2 * Math.PI)
}
/** Filled, with a thin dark edge: it stays in sight on every sky. */
function cut(surface: Surface, fill: string | CanvasGradient) {
  // The fill comes second and covers the inner half of the line: of a width of 0.14, 0.07 stays
  // visible outside the shape.
  surface.stroke()
  surface.fillStyle = fill
  surface.fill()
}
/** Lit from above. */
const lit = (surface: Surface, colour: string, top: number, foot: number) =>
  gradient(
    surface,
    [0, top, 0, foot],
    [0, mix(colour, '#ffffff', 0.3)],
    [0.45, colour],
    [1, mix(colour, INK, 0.28)],
  )

/**
 * Painted from back to front: glow, tail, body, belly, neck. Each later shape hides the seam of
 * the one before.
 */
function drawBody(surface: Surface, type: DuckType) {
  const { body, head, wing } = DUCK_COLORS[type]
  const isHawk = type === 'hawk'
  if (type === 'golden') glow(surface, 0, -0.2, 1.95, '#fde047', 0.9)
  if (isHawk) glow(surface, 0, -0.2, 1.95, '#dc2626', 0.75)
  shape(
    surface,
    isHawk
      ? [
          [-0.9, -0.3],
          [-2, -0.6],
          [-1.8, -0.24],
          [-2.1, 0],
          [-1.8, 0.2],
          [-2, 0.5],
          [-0.9, 0.3],
        ]
      : [
          [-0.7, -0.4],
          [-1.7, -0.45],
          [-1.48, -0.1],
          [-1.6, 0.3],
          [-0.7, 0.4],
        ],
  )
  cut(surface, mix(wing, '#ffffff', 0.12))
  oval(surface, 0, 0, isHawk ? 1.3 : 1.15, isHawk ? 0.6 : 0.72)
  cut(surface, lit(surface, body, -0.75, 0.75))
  // The pale belly.
  surface.save()
  // The clip keeps the belly's oval inside the body, whose outline is still the current path.
  // `restore` must follow, or the neck would be cut off as well.
  surface.clip()
  oval(surface, 0.15, 0.72, 1.1, 0.5)
  surface.fillStyle = mix(body, '#fff6e0', isHawk ? 0.3 : 0.5)
  surface.fill()
  surface.restore()
  // The neck, with the collar that a drake wears.
  surface.lineCap = 'round'
  surface.lineWidth = 0.66
  surface.strokeStyle = INK
  // Draws a stretch of the neck, from 0 at the chest to 1 near the middle of the head.
  const neck = (from: number, to: number) => {
    surface.beginPath()
    surface.moveTo(0.62 + 0.4 * from, -0.16 - 0.36 * from)
    surface.lineTo(0.62 + 0.4 * to, -0.16 - 0.36 * to)
    surface.stroke()
  }
  // A hawk has no neck to show: its head sits right on the body.
  if (isHawk) return
  // Three strokes over each other: the dark one is 0.66 wide, the next 0.56, which leaves an edge
  // of 0.05 on either side. The last covers the upper part from 0.5 on, so the collar's colour
  // remains between 0.1 and 0.5.
  neck(0.1, 1)
  surface.lineWidth = 0.56
  surface.strokeStyle = type === 'mallard' || type === 'teal' ? '#fbf7ee' : mix(body, head, 0.5)
  neck(0.1, 1)
  surface.strokeStyle = head
  neck(0.5, 1)
}

function drawHead(surface: Surface, type: DuckType) {
  const { head, beak } = DUCK_COLORS[type]
  const isHawk = type === 'hawk'
  shape(
    surface,
    isHawk
      ? [
          [1.35, -0.72],
          [2.2, -0.5],
          [2.02, -0.22],
          [1.8, -0.35],
          [1.35, -0.32],
        ]
      : [
          [1.4, -0.72],
          [1.78, -0.62],
          [2.05, -0.45],
          [1.98, -0.34],
          [1.4, -0.3],
        ],
  )
  // The beak goes first, so that the round head covers its blunt end.
  cut(surface, lit(surface, beak, -0.75, -0.2))
  oval(surface, 1.05, -0.55, isHawk ? 0.48 : 0.52, isHawk ? 0.48 : 0.52)
  cut(surface, lit(surface, head, -1.1, 0))
  // A gloss from the light above.
  oval(surface, 0.94, -0.82, 0.24, 0.12, -0.35)
  surface.fillStyle = 'rgba(255, 255, 255, 0.35)'
  surface.fill()
  const dot = (x: number, y: number, r: number, colour: string) => {
    oval(surface, x, y, r, r)
    surface.fillStyle = colour
    surface.fill()
  }
  if (isHawk) {
    dot(1.18, -0.65, 0.16, '#fde68a')
    dot(1.2, -0.64, 0.12, '#dc2626')
    // An angry brow.
    surface.lineWidth = 0.1
    surface.beginPath()
    surface.moveTo(0.96, -0.9)
    surface.lineTo(1.36, -0.74)
    surface.stroke()
    return
  }
  dot(1.18, -0.65, 0.17, '#ffffff')
  dot(1.21, -0.64, 0.11, '#10101a')
  dot(1.25, -0.69, 0.04, '#ffffff')
}

/** Pointing up from its shoulder, which is the picture's middle. */
function drawWing(surface: Surface, type: DuckType) {
  const { wing } = DUCK_COLORS[type]
  const isHawk = type === 'hawk'
  const [wide, high] = isHawk ? [0.6, 1.3] : [0.42, 0.85]
  // The wing's tip: −1.3 for a duck and −1.8 for a hawk. The curves below take their heights as
  // shares of it, so a longer wing keeps its form.
  const top = -(isHawk ? 0.5 : 0.45) - high
  surface.translate(0, 0.08)
  surface.beginPath()
  surface.moveTo(wide * 0.75, 0.25)
  surface.bezierCurveTo(wide * 1.3, top * 0.4, wide * 0.7, top * 0.9, -wide * 0.1, top)
  // The tips of three feathers along its back.
  surface.quadraticCurveTo(-wide * 0.55, top * 0.86, -wide * 0.5, top * 0.76)
  surface.quadraticCurveTo(-wide * 1.05, top * 0.66, -wide * 0.9, top * 0.52)
  surface.quadraticCurveTo(-wide * 1.4, top * 0.4, -wide * 1.15, top * 0.24)
  surface.bezierCurveTo(-wide * 1.2, 0.1, -wide * 0.5, 0.42, 0, 0.42)
  surface.quadraticCurveTo(wide * 0.6, 0.42, wide * 0.75, 0.25)
  surface.closePath()
  cut(
    surface,
    gradient(
      surface,
      [0, top, 0, 0.3],
      [0, mix(wing, INK, 0.3)],
      [0.5, wing],
      [1, mix(wing, '#ffffff', 0.25)],
    ),
  )
  // The bright band of a drake's wing.
  if (type !== 'mallard' && type !== 'teal') return
  // Filling leaves the path in place, so the clip still follows the wing's outline and trims the
  // band, which is drawn far too wide on purpose.
  surface.save()
  surface.clip()
  surface.rotate(-0.12)
  surface.fillStyle = '#fbf7ee'
  surface.fillRect(-1, top * 0.52, 2, 0.28)
  surface.fillStyle = type === 'mallard' ? '#3d6fc4' : '#2fa37a'
  // The coloured stripe is 0.16 high within the white one's 0.28, which leaves a white rim of 0.06
  // above and below.
  surface.fillRect(-1, top * 0.52 + 0.06, 2, 0.16)
  surface.restore()
}

/** Every kind in its three parts, made for one fineness: pixels for each of the page's. */
export function birdPictures(fineness: number): BirdPictures {
  const made = (type: DuckType, part: keyof Parts, draw: (surface: Surface, type: DuckType) => void) => {
    // The pictures are made 8 percent larger than the size in the tables. `stampBird` scales them
    // to the size it is given, so this changes their fineness and not the bird on the page.
    const size = 1.08 * DUCK_TYPES[type].size
    const { left, top, width, height } = reachOf(type, part)
    const whole = (surface: Surface) => {
      // Scaling comes before the shift, so that `left` and `top` count in sizes of the bird, as do
      // the line width and all points in the draw functions.
      surface.scale(size, size)
      surface.translate(left, top)
      surface.lineJoin = 'round'
      surface.lineWidth = 0.14
      surface.strokeStyle = INK
      draw(surface, type)
    }
    return picture(width * size, height * size, whole, fineness)
  }
  const parts = (type: DuckType): Parts => ({
    body: made(type, 'body', drawBody),
    wing: made(type, 'wing', drawWing),
    head: made(type, 'head', drawHead),
  })
  return Object.fromEntries(
    (Object.keys(DUCK_TYPES) as DuckType[]).map(type => [type, parts(type)]),
  ) as BirdPictures
}

type Pose = Pick<Duck, 'type' | 'flapPhase'>

/** One bird around 0, flying to the right; `size` as in the tables. */
export function stampBird(surface: Surface, pictures: BirdPictures, { type, flapPhase }: Pose, size: number) {
  // Puts a part back with the same reach it was painted with; a different one would shift or
  // stretch it against the others.
  const stamp = (part: keyof Parts) => {
    const { left, top, width, height } = reachOf(type, part)
    surface.drawImage(pictures[type][part], -left * size, -top * size, width * size, height * size)
  }
  // The hawk swings its wings slowly and slightly, by 0.35 at 0.3 of the pace; ducks swing by 0.9
  // at the full pace.
  const flap = type === 'hawk' ? 0.35 * Math.sin(0.3 * flapPhase) : 0.9 * Math.sin(flapPhase)
  // Above the body and below it; never seen edge-on, as a mere line.
  const beatAt = Math.cos(flapPhase) + 0.2
  // The height of a duck's wing, negative when it hangs below the shoulder. At phase 0, `beatAt`
  // is 1.2 and the result 1.14; half a beat later they are −0.8 and −0.86. The added 0.3 with its
  // sign makes the wing jump past the flat range around 0. A hawk's wing keeps its full height and
  // just turns.
  const raised = type === 'hawk' ? 1 : 0.7 * beatAt + 0.3 * Math.sign(beatAt)
  const beat = (turn: number) => {
    surface.save()
    surface.translate(SHOULDER.x * size, SHOULDER.y * size)
    surface.rotate(turn)
    surface.scale(1, raised)
    stamp('wing')
    surface.restore()
  }
  // The far wing, seen behind the body.
  beat(-0.1 + 0.8 * flap)
  // The order gives the depth: far wing, body, near wing, head. The two wings differ by a fixed
  // turn of 0.4, so that the far one shows beside the near one.
  stamp('body')
  beat(-0.5 + 0.8 * flap)
  stamp('head')
}
