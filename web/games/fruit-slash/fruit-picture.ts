/*
 * Draws the pictures of a fruit with canvas paths, in units of its radius. A whole fruit comes in
 * three layers, so that the skin can turn while the light stays: drawBall, then drawSkin, then
 * drawGloss. drawHalf paints a cut one from the rim inwards. Details that differ between fruits
 * are looked up by id in SKINS, INSIDES and PITH, and an id without an entry just goes without
 * them.
 */
import { fade, gradient, mix, type Surface } from '../kit/paint.ts'
import type { Fruit } from './tables.ts'

// Fruit with a radius of 1 around the surface's origin.
const disc = (surface: Surface, x: number, y: number, r: number) => {
  // Only lays the path: the caller fills it, strokes it or clips to it.
  surface.beginPath()
  surface.arc(x, y, r, 0, 2 * Math.PI)
}
/** `count` places around a ring. */
const ring = (count: number, r: number, from = 0) =>
  Array.from({ length: count }, (_, n) => {
    const angle = from + (2 * Math.PI * n) / count
    return { x: r * Math.cos(angle), y: r * Math.sin(angle), angle }
  })

function drawStripes(surface: Surface, { skinDeep }: Fruit) {
  surface.strokeStyle = fade(skinDeep, 0.85)
  surface.lineCap = surface.lineJoin = 'round'
  // From pole to pole, as on a ball.
  for (const n of [-2, -1, 0, 1, 2]) {
    // The middle stripe is 0.2 wide and the outermost ones 0.13, as if they bent away.
    surface.lineWidth = 0.2 - 0.035 * Math.abs(n)
    surface.beginPath()
    for (let step = 0; step <= 16; step++) {
      const y = -1.05 + (2.1 * step) / 16
      // At the poles 1.1 - 1.05² is just below 0, and its root would be NaN. Held at 0, it brings
      // all the stripes together there.
      const wide = Math.sqrt(Math.max(0, 1.1 - y * y))
      // The first lineTo of an empty path acts as a moveTo. The sine makes the stripe wavy, and n
      // shifts the wave from one stripe to the next.
      surface.lineTo(0.46 * n * wide + 0.035 * Math.sin(2.4 * step + n), y)
    }
    surface.stroke()
  }
}
function drawStem(surface: Surface) {
  surface.lineCap = 'round'
  surface.lineWidth = 0.13
  surface.strokeStyle = '#5b3216'
  surface.beginPath()
  surface.moveTo(0, -0.74)
  surface.quadraticCurveTo(0.02, -1.04, 0.12, -1.22)
  surface.stroke()
  surface.fillStyle = gradient(surface, [0.1, -1.3, 0.6, -1], [0, '#9be86a'], [1, '#2f9e44'])
  surface.beginPath()
  surface.moveTo(0.06, -0.98)
  surface.quadraticCurveTo(0.2, -1.46, 0.76, -1.3)
  surface.quadraticCurveTo(0.56, -0.86, 0.06, -0.98)
  surface.fill()
}
function drawPores(surface: Surface, { skinDeep }: Fruit) {
  surface.fillStyle = fade(skinDeep, 0.5)
  for (const { x, y } of ring(7, 0.55, 0.4)) {
    disc(surface, x, y, 0.055)
    surface.fill()
  }
}
const SKINS: Record<string, (surface: Surface, fruit: Fruit) => void> = {
  watermelon: drawStripes,
  orange: drawPores,
  lemon: drawPores,
  apple: drawStem,
  plum: drawStem,
  kiwi(surface) {
    surface.fillStyle = 'rgba(255, 226, 170, 0.5)'
    for (const { x, y } of ring(9, 0.78, 0.3)) {
      disc(surface, x, y, 0.05)
      surface.fill()
    }
  },
}

/** The ball of a whole fruit, with its light: the sun doesn't turn with it. */
export function drawBall(surface: Surface, { id, skin, skinDeep }: Fruit) {
  const [light, deep] = id === 'golden' ? ['#fde68a', '#d97706'] : [skin, skinDeep]
  disc(surface, 0, 0, 1)
  // The bright spot lies up on the left. What the outer circle doesn't reach, at the lower right,
  // takes the last colour.
  const ball = surface.createRadialGradient(-0.3, -0.4, 0.05, -0.12, -0.16, 1.16)
  ball.addColorStop(0, mix(light, '#ffffff', 0.42))
  ball.addColorStop(0.34, light)
  ball.addColorStop(0.66, mix(light, deep, 0.28))
  ball.addColorStop(1, deep)
  surface.fillStyle = ball
  surface.fill()
}

/** What turns on the ball: stripes, pores, a leaf. */
export function drawSkin(surface: Surface, fruit: Fruit) {
  surface.save()
  // Stem and leaf rise above the ball, to beyond -1.2, and a clip would cut them off. Stripes run
  // past the rim and need it.
  if (!['apple', 'plum'].includes(fruit.id)) {
    disc(surface, 0, 0, 0.98)
    surface.clip()
  }
  SKINS[fruit.id]?.(surface, fruit)
  surface.restore()
}

/** Above the skin: a spot of light, and a warm edge from the sun behind. */
export function drawGloss(surface: Surface) {
  surface.save()
  disc(surface, 0, 0, 1)
  surface.clip()
  surface.lineWidth = 0.12
  surface.strokeStyle = gradient(
    surface,
    [0, 0.3, 0, 1],
    [0, 'rgba(255, 222, 150, 0)'],
    [1, 'rgba(255, 222, 150, 0.6)'],
  )
  // Shifted up a little, so that its lower edge falls inside the clip; the gradient leaves the
  // part above 0.3 without colour.
  disc(surface, 0, -0.04, 1.02)
  surface.stroke()
  surface.restore()
  // An orange before the sun still has an edge.
  surface.lineWidth = 0.07
  surface.strokeStyle = 'rgba(3, 22, 28, 0.5)'
  disc(surface, 0, 0, 1)
  surface.stroke()
  surface.fillStyle = 'rgba(255, 255, 255, 0.8)'
  surface.beginPath()
  surface.ellipse(-0.46, -0.52, 0.21, 0.1, -0.76, 0, 2 * Math.PI)
  surface.fill()
  disc(surface, -0.7, -0.24, 0.05)
  surface.fill()
}

/**
 * Its long side points along angle, size is half its length, and the caller has set the colour.
 */
function seed(surface: Surface, x: number, y: number, angle: number, size: number) {
  surface.save()
  surface.translate(x, y)
  surface.rotate(angle)
  surface.beginPath()
  surface.ellipse(0, 0, size, 0.52 * size, 0, 0, 2 * Math.PI)
  surface.fill()
  surface.restore()
}
/** `count` places on the half ring above the cut. */
const arch = (count: number, r: number) =>
  Array.from({ length: count }, (_, n) => {
    // Negative angles lie above the cut, as y grows downwards. The half step keeps both ends off
    // the cut: five places stand at 18, 54, 90, 126 and 162 degrees.
    const angle = -Math.PI * ((n + 0.5) / count)
    return { x: r * Math.cos(angle), y: r * Math.sin(angle), angle }
  })

const INSIDES: Record<string, (surface: Surface, fruit: Fruit) => void> = {
  watermelon(surface) {
    surface.fillStyle = '#3b0a18'
    for (const { x, y, angle } of arch(5, 0.56)) seed(surface, x, y, angle, 0.095)
  },
  orange: drawSegments,
  lemon: drawSegments,
  kiwi(surface) {
    surface.fillStyle = '#ecfccb'
    surface.beginPath()
    // From π to 2π is the upper half of the oval, flat on the cut.
    surface.ellipse(0, 0, 0.3, 0.22, 0, Math.PI, 2 * Math.PI)
    surface.fill()
    surface.fillStyle = '#1f2a10'
    for (const { x, y, angle } of arch(6, 0.46)) seed(surface, x, y, angle, 0.07)
  },
  apple(surface) {
    surface.fillStyle = '#7c4a1e'
    // Nearly upright, and x also tilts the two in opposite directions.
    for (const x of [-0.12, 0.12]) seed(surface, x, -0.16, Math.PI / 2 + x, 0.1)
  },
  plum(surface) {
    surface.fillStyle = '#92400e'
    surface.beginPath()
    surface.ellipse(0, 0, 0.36, 0.3, 0, Math.PI, 2 * Math.PI)
    surface.fill()
  },
}
function drawSegments(surface: Surface, { flesh }: Fruit) {
  surface.strokeStyle = mix(flesh, '#ffffff', 0.65)
  surface.lineWidth = 0.055
  surface.lineCap = 'round'
  surface.beginPath()
  for (const n of [1, 2, 3, 4]) {
    // Lines at 36, 72, 108 and 144 degrees part the half into five segments. They end at 0.78,
    // just short of the pith, which begins at 0.82 in an orange and 0.81 in a lemon.
    const angle = (-Math.PI * n) / 5
    surface.moveTo(0.1 * Math.cos(angle), 0.1 * Math.sin(angle))
    surface.lineTo(0.78 * Math.cos(angle), 0.78 * Math.sin(angle))
  }
  surface.stroke()
}

/** Thickness of the pale layer below the skin, in radii. */
const PITH: Record<string, number> = { watermelon: 0.09, orange: 0.07, lemon: 0.08 }

/** The upper half of a cut fruit: its flat side is the cut. */
export function drawHalf(surface: Surface, fruit: Fruit) {
  const isGolden = fruit.id === 'golden'
  const half = (r: number, fill: string | CanvasGradient) => {
    surface.beginPath()
    surface.arc(0, 0, r, Math.PI, 2 * Math.PI)
    surface.closePath()
    surface.fillStyle = fill
    surface.fill()
  }
  // Largest first: each smaller half covers the one before except for a rim. Dark skin shows from
  // 1 to 0.95, and light skin from there to 0.89.
  half(1, isGolden ? '#d97706' : fruit.skinDeep)
  half(0.95, isGolden ? '#fbbf24' : fruit.skin)
  const pith = PITH[fruit.id] ?? 0
  if (pith) half(0.89, mix(fruit.flesh, '#fffbe8', 0.78))
  const flesh = surface.createRadialGradient(0, 0, 0.1, 0, 0, 0.92)
  flesh.addColorStop(0, isGolden ? '#fef3c7' : fruit.flesh)
  flesh.addColorStop(1, isGolden ? '#fde68a' : fruit.fleshDeep)
  // Without pith the flesh reaches the skin at 0.89; in a watermelon it ends at 0.8.
  half(0.89 - pith, flesh)
  INSIDES[fruit.id]?.(surface, fruit)
  // The cut is wet.
  surface.fillStyle = 'rgba(255, 255, 255, 0.55)'
  // The strip lies just above the flat side and ends at 0.86, inside the skin.
  surface.fillRect(-0.86, -0.045, 1.72, 0.045)
}
