import { clamp } from '../kit/numbers.ts'
import { fade, mix, type Surface } from '../kit/paint.ts'

/**
 * A face as numbers, so that one expression can grow out of another. Lengths are in head radii, left and right as seen,
 * everything else runs from 0 to about 1.
 */
export const calm = {
  /** Half the mouth's width, how far it is open, its corners' height, and how much higher the right one is. */
  mouth: 0.3,
  open: 0,
  smile: 0.08,
  skew: 0,
  /** A mouth line that trembles. */
  wave: 0,
  lips: 0,
  teeth: 0,
  tongue: 0,
  /** Cheeks sucked in. */
  suck: 0,
  /** Brows: height, inner ends down (angry) or up (worried), and how much higher the right one is. */
  brow: 0,
  slant: 0,
  lift: 0,
  eyes: 1,
  pupils: 1,
  /** The left eye is closed, half closed. */
  wink: 0,
  squint: 0,
  /** Eyes that don't belong together. */
  odd: 0,
  look: 0,
  up: 0,
  blush: 0,
  tilt: 0,
  // Things that come along.
  bubbles: 0,
  hands: 0,
  heart: 0,
  steam: 0,
  sleep: 0,
  tears: 0,
  halo: 0,
  shades: 0,
  granny: 0,
  chin: 0,
}
export type Pose = typeof calm

export const pose = (given: Partial<Pose>): Pose => ({ ...calm, ...given })

/** From here on, nobody sees a difference. */
const ALIKE = 0.01

/** Moves a face towards another one by a share of the way; at the end it is that one. */
export function nearer(from: Pose, to: Pose, share: number): Pose {
  const next = { ...from }
  let rest = 0
  for (const key of Object.keys(next) as (keyof Pose)[]) {
    next[key] += (to[key] - next[key]) * share
    rest = Math.max(rest, Math.abs(to[key] - next[key]))
  }
  return rest < ALIKE ? to : next
}

const INK = '#3a0d1c'
const LIP = '#c2185b'

/** Draws a head of that radius around the surface's origin. */
export function drawFace(surface: Surface, radius: number, colour: string, face: Pose) {
  surface.save()
  surface.scale(radius, radius)
  surface.rotate(face.tilt)
  surface.lineCap = 'round'
  surface.lineJoin = 'round'
  if (face.granny > 0.5) bun(surface)
  head(surface, colour, face)
  eyes(surface, colour, face)
  brows(surface, face)
  mouth(surface, face)
  for (const [name, draw] of Object.entries(things))
    if (face[name as keyof Pose] > 0.02) {
      surface.save()
      surface.globalAlpha *= Math.min(1, face[name as keyof Pose])
      draw(surface, face, colour)
      surface.restore()
    }
  surface.restore()
}

function circle(surface: Surface, x: number, y: number, rx: number, ry = rx) {
  surface.beginPath()
  surface.ellipse(x, y, Math.max(0, rx), Math.max(0, ry), 0, 0, 7)
}
function fill(surface: Surface, colour: string) {
  surface.fillStyle = colour
  surface.fill()
}
function line(surface: Surface, colour: string, width: number) {
  surface.strokeStyle = colour
  surface.lineWidth = width
  surface.stroke()
}

function head(surface: Surface, colour: string, { suck, blush }: Pose) {
  circle(surface, 0, 0, 1)
  fill(surface, mix(colour, '#7a1238', 0.34))
  circle(surface, -0.05, -0.06, 0.92)
  fill(surface, colour)
  circle(surface, -0.42, -0.56, 0.3, 0.18)
  fill(surface, 'rgba(255, 255, 255, 0.3)')
  for (const side of [-1, 1]) {
    if (blush > 0.02) {
      circle(surface, side * 0.58, 0.24, 0.2, 0.13)
      fill(surface, fade('#f0285a', 0.45 * blush))
    }
    if (suck > 0.02) {
      surface.beginPath()
      surface.moveTo(side * 0.56, 0.14)
      surface.quadraticCurveTo(side * 0.36, 0.42, side * 0.52, 0.68)
      line(surface, fade(INK, 0.4 * suck), 0.07)
    }
  }
}

function eyes(surface: Surface, colour: string, face: Pose) {
  for (const side of [-1, 1]) {
    const isLeft = side < 0
    const shut = isLeft ? Math.max(face.wink, face.squint) : 0
    const open = Math.min(1, face.eyes) * (1 - shut)
    const size = 0.2 * Math.max(1, face.eyes) * (1 + (isLeft ? 0.28 : -0.2) * face.odd)
    const x = side * 0.36
    if (open < 0.16) {
      // A closed lid is a bow.
      surface.beginPath()
      surface.moveTo(x - 0.17, -0.1)
      surface.quadraticCurveTo(x, face.wink > 0.5 ? -0.24 : 0.06, x + 0.17, -0.1)
      line(surface, INK, 0.08)
      continue
    }
    circle(surface, x, -0.12, size, size * 1.12)
    fill(surface, '#fff')
    surface.save()
    // Only pupils that wander off and lids would reach beyond the eye, and clipping is dear.
    if (open < 0.97 || face.odd > 0.02) surface.clip()
    const away = face.odd * (isLeft ? -0.08 : 0.1)
    circle(
      surface,
      x + 0.09 * face.look + away,
      -0.1 - 0.1 * face.up + away,
      0.11 * face.pupils,
      0.125 * face.pupils,
    )
    fill(surface, INK)
    if (open < 0.97) {
      // The lid comes down over the eye.
      const lid = -0.12 - size * 1.12 + 2.24 * size * (1 - open)
      surface.fillStyle = mix(colour, '#7a1238', 0.2)
      surface.fillRect(x - 0.4, -0.6, 0.8, lid + 0.6)
      surface.fillStyle = INK
      surface.fillRect(x - 0.4, lid - 0.03, 0.8, 0.06)
    }
    surface.restore()
  }
}

function brows(surface: Surface, { brow, slant, lift, shades }: Pose) {
  for (const side of [-1, 1]) {
    const y = -0.46 - brow - (side > 0 ? lift : 0) - 0.08 * shades
    surface.beginPath()
    surface.moveTo(side * 0.18, y + slant * 0.5)
    surface.quadraticCurveTo(side * 0.38, y - 0.1, side * 0.56, y - slant * 0.3 + 0.04)
    line(surface, INK, 0.085)
  }
}

function mouth(surface: Surface, face: Pose) {
  const { mouth: w, open, smile, skew, wave, lips, teeth, tongue } = face
  const middle = 0.44 - open * 0.1
  const [left, right] = [middle - smile * 0.5 + skew * 0.5, middle - smile * 0.5 - skew * 0.9]
  // A narrow mouth opens to a round one, a wide one only downwards.
  const round = clamp((0.32 - w) / 0.12, 0, 1)
  const bend = middle + smile * 1.1
  const [upper, lower] = [bend - open * (0.5 + 0.9 * round), bend + open * (2 - 0.6 * round)]
  if (open < 0.03) {
    surface.beginPath()
    surface.moveTo(-w, left)
    surface.bezierCurveTo(-w * 0.4, bend - 0.42 * wave, w * 0.4, bend + 0.42 * wave, w, right)
    return line(surface, INK, 0.09)
  }
  const edge = new Path2D()
  const reach = w * (0.7 + 0.35 * round)
  edge.moveTo(-w, left)
  edge.bezierCurveTo(-reach, upper, reach, upper, w, right)
  edge.bezierCurveTo(w * 0.95, lower, -w * 0.95, lower, -w, left)
  edge.closePath()
  surface.strokeStyle = LIP
  surface.lineWidth = 0.26 * lips
  if (lips > 0.02) surface.stroke(edge)
  surface.fillStyle = '#5a0f26'
  surface.fill(edge)
  if (teeth > 0.02) {
    surface.save()
    surface.clip(edge)
    surface.fillStyle = '#fff'
    // All of them show only where they are clenched.
    surface.fillRect(-1, middle - 0.5, 2, teeth > 1 ? 2 : 0.5 + open * 0.5 * teeth)
    if (teeth > 1) {
      surface.beginPath()
      surface.moveTo(-w, middle + open * 0.75)
      surface.lineTo(w, middle + open * 0.75)
      for (let x = -0.36; x < 0.4; x += 0.12) {
        surface.moveTo(x, middle - 0.3)
        surface.lineTo(x, middle + 0.6)
      }
      line(surface, fade(INK, 0.5), 0.025)
    }
    surface.restore()
  }
  surface.strokeStyle = INK
  surface.lineWidth = 0.06
  if (lips < 0.5) surface.stroke(edge)
  if (tongue > 0.02) {
    const tip = lower - 0.12 + 0.34 * tongue
    surface.beginPath()
    surface.moveTo(-0.16, middle + open * 0.9)
    surface.bezierCurveTo(-0.2, tip, 0.24, tip + 0.04, 0.18, middle + open * 0.9)
    surface.closePath()
    fill(surface, '#ff6f91')
    line(surface, INK, 0.045)
  }
}

const GREY = '#e9e4f2'
function bun(surface: Surface) {
  circle(surface, 0, -1.08, 0.34, 0.28)
  fill(surface, '#cfc6de')
  circle(surface, 0, -0.32, 1.07, 0.86)
  fill(surface, GREY)
}

/** A drop with its tip at the top. */
function drop(surface: Surface, x: number, y: number, size: number) {
  surface.beginPath()
  surface.moveTo(x, y - size * 1.5)
  surface.bezierCurveTo(x + size * 1.5, y + size * 0.3, x + size, y + size, x, y + size)
  surface.bezierCurveTo(x - size, y + size, x - size * 1.5, y + size * 0.3, x, y - size * 1.5)
}
function heart(surface: Surface, x: number, y: number, size: number) {
  surface.beginPath()
  surface.moveTo(x, y + size)
  surface.bezierCurveTo(x - size * 1.9, y - size * 0.3, x - size * 0.8, y - size * 1.5, x, y - size * 0.4)
  surface.bezierCurveTo(x + size * 0.8, y - size * 1.5, x + size * 1.9, y - size * 0.3, x, y + size)
}
/** A hand of the head's own colour, with an edge that sets it off. */
function hand(surface: Surface, colour: string, x: number, y: number, turn: number) {
  surface.save()
  surface.translate(x, y)
  surface.rotate(turn)
  circle(surface, 0, 0, 0.2, 0.34)
  fill(surface, mix(colour, '#ffffff', 0.22))
  line(surface, fade(INK, 0.75), 0.05)
  surface.restore()
}

const things: Partial<Record<keyof Pose, (surface: Surface, face: Pose, colour: string) => void>> = {
  bubbles(surface) {
    for (const [x, y, size] of [
      [0.62, 0.3, 0.1],
      [0.84, 0, 0.14],
      [0.72, -0.36, 0.08],
    ] as const) {
      circle(surface, x, y, size)
      fill(surface, 'rgba(210, 240, 255, 0.55)')
      line(surface, '#fff', 0.04)
    }
  },
  hands(surface, _, colour) {
    hand(surface, colour, -0.82, 0.4, 0.3)
    hand(surface, colour, 0.82, 0.4, -0.3)
  },
  heart(surface) {
    heart(surface, 0.62, 0.46, 0.2)
    fill(surface, '#ff2d6b')
    line(surface, '#fff', 0.04)
  },
  steam(surface) {
    for (const side of [-1, 1]) {
      circle(surface, side * 0.92, -0.56, 0.17)
      fill(surface, '#fff')
      circle(surface, side * 1.08, -0.78, 0.12)
      fill(surface, '#fff')
    }
  },
  sleep(surface) {
    const letter = (x: number, y: number, size: number) => {
      surface.beginPath()
      surface.moveTo(x, y)
      surface.lineTo(x + size, y)
      surface.lineTo(x, y + size)
      surface.lineTo(x + size, y + size)
      line(surface, '#fff', size * 0.26)
    }
    letter(0.5, -0.96, 0.34)
    letter(0.92, -0.6, 0.2)
  },
  tears(surface, { open }) {
    for (const side of [-1, 1]) {
      surface.fillStyle = '#8fdcff'
      surface.beginPath()
      surface.roundRect(side * 0.4 - 0.11, -0.06, 0.22, 0.72 + open * 0.2, 0.11)
      surface.fill()
      drop(surface, side * 0.72, 0.42, 0.1)
      surface.fill()
    }
  },
  halo(surface) {
    circle(surface, 0, -1.06, 0.52, 0.15)
    line(surface, '#fff3c4', 0.12)
  },
  shades(surface) {
    surface.beginPath()
    for (const side of [-1, 1])
      surface.roundRect(side * 0.4 - 0.34, -0.34, 0.68, 0.46, [0.08, 0.08, 0.22, 0.22])
    surface.rect(-0.9, -0.34, 1.8, 0.1)
    fill(surface, '#1d0a16')
    surface.beginPath()
    for (const side of [-1, 1]) {
      surface.moveTo(side * 0.4 - 0.18, 0)
      surface.lineTo(side * 0.4 + 0.02, -0.2)
    }
    line(surface, 'rgba(255, 255, 255, 0.6)', 0.07)
  },
  granny(surface) {
    for (const side of [-1, 1]) {
      circle(surface, side * 0.36, -0.1, 0.29)
      line(surface, '#8f5bd6', 0.07)
    }
    surface.beginPath()
    surface.moveTo(-0.08, -0.14)
    surface.lineTo(0.08, -0.14)
    line(surface, '#8f5bd6', 0.07)
  },
  chin(surface, _, colour) {
    hand(surface, colour, 0.2, 0.86, 1.1)
  },
}
