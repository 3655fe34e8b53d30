import { fade, mix, picture, type Surface } from '../kit/paint.ts'

export const GOLD = '#ffc933'
/** Radians of the wing: its tip up, level, down. */
const WINGS = [0.7, 0.1, -0.45]
const WING_MS = 80
/** What a picture of a bird takes around its middle, in radii. */
const ROOM = 1.9

function oval(surface: Surface, x: number, y: number, wide: number, high: number, turn = 0) {
  surface.beginPath()
  surface.ellipse(x, y, wide, high, turn, 0, 2 * Math.PI)
}

/** A lovebird that looks to the right, around the surface's origin. `tint` makes it somebody else's. */
export function drawBird(surface: Surface, size: number, wing: number, tint?: string) {
  const colour = tint ?? GOLD
  const edge = tint ? mix(tint, '#1c0a1e', 0.55) : '#9a6a00'
  const feathers = tint ? mix(tint, '#ffffff', 0.55) : '#ec1380'
  surface.save()
  surface.scale(size, size)
  surface.lineWidth = Math.max(1.5 / size, 0.09)
  surface.lineJoin = 'round'
  surface.strokeStyle = edge

  // Tail.
  surface.fillStyle = feathers
  for (const [turn, long] of [
    [-0.2, 0.62],
    [0.12, 0.7],
  ] as const) {
    oval(surface, -1.12, 0.12 + turn, long * 0.72, 0.17, turn)
    surface.fill()
    surface.stroke()
  }
  const light = surface.createRadialGradient(0.25, -0.35, 0.1, 0, 0, 1.15)
  light.addColorStop(0, tint ? mix(tint, '#ffffff', 0.4) : '#ffe680')
  light.addColorStop(1, colour)
  surface.fillStyle = light
  oval(surface, 0, 0, 1, 0.82)
  surface.fill()
  surface.save()
  surface.clip()
  surface.fillStyle = tint ? fade('#ffffff', 0.35) : '#fff3d6'
  oval(surface, 0.02, 0.62, 0.72, 0.46)
  surface.fill()
  if (!tint) {
    surface.fillStyle = '#f472b6'
    oval(surface, 0.86, -0.02, 0.5, 0.62)
    surface.fill()
  }
  surface.restore()
  oval(surface, 0, 0, 1, 0.82)
  surface.stroke()

  // Beak, hooked forward.
  surface.fillStyle = '#ff7a1a'
  surface.beginPath()
  surface.moveTo(0.8, -0.2)
  surface.quadraticCurveTo(1.42, -0.26, 1.3, 0.3)
  surface.quadraticCurveTo(1.12, 0.1, 0.82, 0.16)
  surface.closePath()
  surface.fill()
  surface.stroke()

  surface.fillStyle = '#fff'
  oval(surface, 0.5, -0.26, 0.27, 0.29)
  surface.fill()
  surface.fillStyle = '#1e1b4b'
  oval(surface, 0.58, -0.24, 0.14, 0.17)
  surface.fill()
  surface.fillStyle = '#fff'
  oval(surface, 0.62, -0.31, 0.055, 0.055)
  surface.fill()

  surface.translate(-0.12, 0.02)
  surface.rotate(WINGS[wing]!)
  surface.fillStyle = tint ? fade('#ffffff', 0.62) : feathers
  surface.beginPath()
  surface.moveTo(0.2, -0.18)
  surface.bezierCurveTo(-0.3, -0.5, -0.95, -0.38, -1.22, 0)
  surface.bezierCurveTo(-0.98, 0.02, -0.98, 0.16, -0.82, 0.2)
  surface.bezierCurveTo(-0.7, 0.2, -0.6, 0.34, -0.44, 0.34)
  surface.bezierCurveTo(-0.1, 0.42, 0.3, 0.24, 0.2, -0.18)
  surface.fill()
  surface.stroke()
  surface.restore()
}

/** Pictures of birds to stamp; each has the bird's middle in its own. */
export interface BirdPictures {
  (wing: number, tint?: string): HTMLCanvasElement
  readonly size: number
}

/** `scale` is that of the surface they are for: anything else would be resized in every frame. */
export function birdPictures(size: number, scale?: number): BirdPictures {
  const made = new Map<string, HTMLCanvasElement>()
  const side = 2 * ROOM * size
  const draw = (wing: number, tint?: string) =>
    picture(
      side,
      side,
      surface => {
        surface.translate(side / 2, side / 2)
        drawBird(surface, size, wing, tint)
      },
      scale,
    )
  const get = (wing: number, tint?: string) => {
    const key = `${wing} ${tint}`
    const bird = made.get(key) ?? draw(wing, tint)
    made.set(key, bird)
    return bird
  }
  return Object.assign(get, { size })
}

/** Stamps a bird at a moment of its flight; the wings go round without end. */
export function stampBird(
  surface: Surface,
  birds: BirdPictures,
  { x, y, rot }: { x: number; y: number; rot: number },
  wingMs: number,
  tint?: string,
) {
  const wing = Math.floor(Math.max(0, wingMs) / WING_MS) % WINGS.length
  const side = 2 * ROOM * birds.size
  surface.save()
  surface.translate(x, y)
  surface.rotate(rot)
  surface.drawImage(birds(wing, tint), -side / 2, -side / 2, side, side)
  surface.restore()
}
