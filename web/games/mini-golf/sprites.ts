/*
 * Paints the moving pieces of the green once into small canvases, so that a frame only has to copy
 * them. `sprite` puts the origin in the middle of the picture, and `stamp` lays that middle on a
 * point of the course. Sizes are in course units throughout; `density` only sets how fine the
 * picture is, so a new density needs new sprites.
 */
import { fade, glow, picture, type Surface } from '../kit/paint.ts'
import { BUMPER_R, HOLE_R, PORTAL_R } from './ball.ts'
import type { Gate } from './course.ts'
import { drawWall, shine } from './course-picture.ts'
import { BALL_R } from './walls.ts'

const TURN = 2 * Math.PI

/** A small picture with room for its light around it, in course units. */
export interface Sprite {
  image: HTMLCanvasElement
  width: number
  height: number
}
const sprite = (
  width: number,
  height: number,
  density: number,
  draw: (surface: Surface) => void,
): Sprite => ({
  image: picture(
    width,
    height,
    surface => {
      // With the origin in the middle, the painters draw around 0, 0, and half of the spare room
      // lies on each side for the glow.
      surface.translate(width / 2, height / 2)
      draw(surface)
    },
    density,
  ),
  width,
  height,
})
/**
 * Scales around the middle, so a piece that shrinks or grows stays on its point.
 */
export const stamp = (surface: Surface, { image, width, height }: Sprite, x: number, y: number, size = 1) =>
  surface.drawImage(image, x - (width * size) / 2, y - (height * size) / 2, width * size, height * size)

/**
 * Leaves its circle as the current path: callers that stroke right afterwards outline the same
 * disc.
 */
const disc = (surface: Surface, x: number, y: number, r: number, colour: string | CanvasGradient) => {
  surface.fillStyle = colour
  surface.beginPath()
  surface.arc(x, y, r, 0, TURN)
  surface.fill()
}

/** The golden ball with its shadow. */
export function drawBall(surface: Surface, x: number, y: number, r: number) {
  surface.fillStyle = 'rgba(0, 0, 0, 0.35)'
  surface.beginPath()
  // All measures follow `r`, so the ball can be drawn at any size. For a radius of 8 the shadow
  // lies 2 to the right and 3 down.
  surface.ellipse(x + r / 4, y + (3 * r) / 8, r, 0.7 * r, 0, 0, TURN)
  surface.fill()
  // The bright centre is shifted to the upper left, on the side away from the shadow.
  const body = surface.createRadialGradient(x - 0.375 * r, y - 0.375 * r, 0, x, y, r)
  body.addColorStop(0, '#ffe680')
  body.addColorStop(1, '#ffc933')
  disc(surface, x, y, r, body)
  surface.strokeStyle = 'rgba(154, 106, 0, 0.6)'
  surface.lineWidth = r / 10
  surface.stroke()
  disc(surface, x - r / 3, y - r / 3, r / 3.2, 'rgba(255, 255, 255, 0.65)')
}

/** Everything that is drawn in each frame, at `density` surface pixels for a course unit. */
export const makeSprites = (density: number) => ({
  ball: sprite(32, 32, density, surface => {
    glow(surface, 0, 0, 16, '#ffc933', 0.35)
    drawBall(surface, 0, 0, BALL_R)
  }),
  peg: sprite(60, 60, density, surface => {
    surface.save()
    shine(surface, '#22d3ee', 10, density)
    disc(surface, 0, 0, BUMPER_R, '#190718')
    surface.strokeStyle = '#22d3ee'
    surface.lineWidth = 3
    surface.stroke()
    // Ends what was set for the glowing ring, so the dot in the middle is drawn without it.
    surface.restore()
    disc(surface, 0, 0, 3, 'rgba(34, 211, 238, 0.8)')
  }),
  cup: sprite(2 * HOLE_R, 2 * HOLE_R, density, surface => {
    disc(surface, 0, 0, HOLE_R, '#050208')
    // The far wall of the cup catches the light.
    surface.strokeStyle = 'rgba(52, 211, 153, 0.35)'
    surface.lineWidth = 2.5
    surface.beginPath()
    // From half a turn to a full one is the upper half, as y grows downwards.
    surface.arc(0, 1.5, HOLE_R - 3, Math.PI, TURN)
    surface.stroke()
  }),
  rim: sprite(56, 56, density, surface => {
    shine(surface, '#34d399', 12, density)
    surface.strokeStyle = '#34d399'
    surface.lineWidth = 2.5
    surface.beginPath()
    surface.arc(0, 0, HOLE_R, 0, TURN)
    surface.stroke()
  }),
  mouth: sprite(1.4 * PORTAL_R, 1.4 * PORTAL_R, density, surface =>
    disc(surface, 0, 0, 0.7 * PORTAL_R, '#a78bfa'),
  ),
})
export type Sprites = ReturnType<typeof makeSprites>

/**
 * Only the size of the gate goes into the picture, so it serves wherever the gate has moved. It
 * has to be stamped at the gate's middle, not at its corner.
 */
export const makeGate = ({ w, h }: Gate, density: number) =>
  sprite(w + 40, h + 40, density, surface =>
    drawWall(surface, { x: -w / 2, y: -h / 2, w, h }, '#ff6ab8', 14, density),
  )

export const FONT = '"Plus Jakarta Sans Variable", sans-serif'

/** Somebody else's ball, with the name above it in letters of `size`. */
export const makeGhost = (tint: string, name: string, density: number, size: number) =>
  sprite(160, 2 * (BALL_R + 5 + size), density, surface => {
    // The ball lies in the middle and the name above it, so the height counts ball, gap and
    // letters twice; the lower part stays empty.
    surface.globalAlpha = 0.55
    disc(surface, 0, 0, BALL_R, tint)
    surface.strokeStyle = 'rgba(0, 0, 0, 0.5)'
    surface.lineWidth = 0.8
    surface.stroke()
    disc(surface, -BALL_R / 3, -BALL_R / 3, BALL_R / 3.2, fade('#ffffff', 0.65))
    // The name is less transparent than the ball, to stay readable.
    surface.globalAlpha = 0.85
    surface.fillStyle = tint
    surface.font = `800 ${size}px ${FONT}`
    surface.textAlign = 'center'
    // A longer name is squeezed to 156, which leaves 2 on each side of the 160 wide picture.
    surface.fillText(name, 0, -BALL_R - 5, 156)
  })
