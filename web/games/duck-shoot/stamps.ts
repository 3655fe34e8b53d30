/*
 * Draws birds, clouds, suns, orbs and letters once, each on a canvas of its own, so that a frame
 * only has to copy them. The drawing functions work around the point 0, 0, which stampsFor moves
 * to the middle of each picture; stamp then lays that middle on the wanted place. The pictures
 * belong to one fineness, so another one needs a new set. Texts are made when first asked for and
 * kept for a while.
 */
import { glow, gradient, mix, picture, type Surface } from '../kit/paint.ts'
import { birdPictures } from './bird-picture.ts'
import { POWERUP_SIZE, POWERUP_TYPES, type PowerupType } from './tables.ts'

const FONT = '"Plus Jakarta Sans Variable", system-ui, sans-serif'
const MOST_TEXTS = 60

/** A picture with its middle, in pixels of the hunt. */
interface Stamp {
  /**
   * Width and height are the room taken in the hunt, not the canvas's own pixels, which may be
   * more.
   */
  image: HTMLCanvasElement
  width: number
  height: number
}
/**
 * Centred on x and y: a picture 40 wide at x 100 and size 2 covers 60 to 140.
 */
export function stamp(surface: Surface, { image, width, height }: Stamp, x: number, y: number, size = 1) {
  surface.drawImage(image, x - (width / 2) * size, y - (height / 2) * size, width * size, height * size)
}

/**
 * Begins a new path and leaves it to the caller to fill or stroke, so anything not yet painted
 * must be painted before.
 */
const disc = (surface: Surface, x: number, y: number, r: number) => {
  surface.beginPath()
  surface.arc(x, y, r, 0, 2 * Math.PI)
}

const SIGNS: Record<PowerupType, (surface: Surface) => void> = {
  scatter(surface) {
    disc(surface, 0, 0, 5.5)
    // Without this move a line would run from the end of the circle to the cross.
    surface.moveTo(-8, 0)
    surface.lineTo(8, 0)
    surface.moveTo(0, -8)
    surface.lineTo(0, 8)
    surface.stroke()
  },
  slowmo(surface) {
    disc(surface, 0, 0, 7)
    surface.moveTo(0, -4)
    surface.lineTo(0, 0)
    surface.lineTo(3, 2)
    surface.stroke()
  },
  frenzy(surface) {
    surface.beginPath()
    // Ten corners, 36 degrees apart and starting at the top, lie by turns 8.5 and 3.6 from the
    // middle: a star with five points.
    for (let n = 0; n < 10; n++) {
      const [r, angle] = [n % 2 ? 3.6 : 8.5, (Math.PI * n) / 5 - Math.PI / 2]
      surface.lineTo(r * Math.cos(angle), r * Math.sin(angle))
    }
    surface.fill()
  },
}

function drawOrb(surface: Surface, type: PowerupType) {
  const { color } = POWERUP_TYPES[type]
  const shine = surface.createRadialGradient(-5, -6, 1, 0, 0, POWERUP_SIZE)
  shine.addColorStop(0, mix(color, '#ffffff', 0.6))
  shine.addColorStop(0.55, color)
  shine.addColorStop(1, mix(color, '#1c2430', 0.25))
  disc(surface, 0, 0, POWERUP_SIZE)
  surface.fillStyle = shine
  surface.fill()
  surface.lineWidth = 2
  surface.strokeStyle = 'rgba(255, 255, 255, 0.8)'
  surface.stroke()
  // Both styles are set because some signs are stroked and one is filled; the line width of 2
  // carries over from the rim.
  surface.fillStyle = surface.strokeStyle = '#ffffff'
  surface.lineCap = surface.lineJoin = 'round'
  SIGNS[type](surface)
}

function drawHeart(surface: Surface) {
  surface.beginPath()
  surface.moveTo(0, 6)
  surface.bezierCurveTo(-11, -2, -5, -9.5, 0, -4)
  surface.bezierCurveTo(5, -9.5, 11, -2, 0, 6)
  surface.fillStyle = '#ec1380'
  surface.strokeStyle = '#ffffff'
  surface.lineWidth = 1.5
  surface.lineJoin = 'round'
  // Stroked before it is filled, so that the red covers the inner half of the white outline.
  surface.stroke()
  surface.fill()
}

/** Of a cloud's picture, seen from its first disc. */
export const CLOUD_MIDDLE = { x: 23.5, y: -6 }
/** Three discs in a row, around the first one. */
function drawCloud(surface: Surface, x: number, y: number, s: number) {
  // One path for all three discs. At size 1 they span -18 to 65 across and -30 to 18 down, which
  // puts the middle at 23.5 and -6.
  surface.beginPath()
  for (const [across, up, r] of [
    [0, 0, 18],
    [22, 8, 22],
    [48, 0, 17],
  ] as const) {
    // Starts at the disc's right edge, where its arc begins, so that no line joins it to the disc
    // before.
    surface.moveTo(x + (across + r) * s, y - up * s)
    surface.arc(x + across * s, y - up * s, r * s, 0, 2 * Math.PI)
  }
  surface.fill()
}

function drawSun(surface: Surface, colour: string, halo: string) {
  glow(surface, 0, 0, 70, halo, 0.95)
  surface.fillStyle = gradient(surface, [0, -26, 0, 26], [0, mix(colour, '#ffffff', 0.5)], [1, colour])
  disc(surface, 0, 0, 26)
  surface.fill()
}

/** Everything that a frame only stamps, made once for one fineness. */
export function stampsFor(fineness: number) {
  const made = (width: number, height: number, draw: (surface: Surface) => void): Stamp => ({
    image: picture(
      width,
      height,
      surface => {
        surface.translate(width / 2, height / 2)
        draw(surface)
      },
      fineness,
    ),
    width,
    height,
  })
  const cloud = (top: string, foot: string) =>
    made(86, 50, surface => {
      // From the first disc's middle to that of the whole.
      surface.translate(-CLOUD_MIDDLE.x, -CLOUD_MIDDLE.y)
      // The upper colour holds for 0.6 of the way from -30 to 22, down to about 1, and only then
      // fades into the lower one.
      surface.fillStyle = gradient(surface, [0, -30, 0, 22], [0, top], [0.6, top], [1, foot])
      drawCloud(surface, 0, 0, 1)
    })
  const orb = (type: PowerupType) => ({
    orb: made(40, 40, surface => drawOrb(surface, type)),
    halo: made(60, 60, surface => glow(surface, 0, 0, 30, POWERUP_TYPES[type].color, 1)),
  })
  const texts = new Map<string, Stamp>()
  return {
    birds: birdPictures(fineness),
    // By day and in the evening.
    clouds: [cloud('#ffffff', '#dcedf8'), cloud('#ffd9bd', '#e58e80')],
    suns: [
      made(144, 144, surface => drawSun(surface, '#fff3b0', '#fff0b4')),
      made(144, 144, surface => drawSun(surface, '#ffb15e', '#ffd9a0')),
    ],
    heart: made(22, 22, drawHeart),
    firefly: made(24, 24, surface => {
      glow(surface, 0, 0, 12, '#fde047', 0.9)
      surface.fillStyle = '#fffbe0'
      disc(surface, 0, 0, 1.6)
      surface.fill()
    }),
    orbs: { scatter: orb('scatter'), slowmo: orb('slowmo'), frenzy: orb('frenzy') },
    /** Letters are slow to draw. */
    text(text: string, colour: string, size = 17): Stamp {
      // Whatever changes the look has to be part of the key, or a text would come back in the
      // wrong colour or size.
      const key = `${text}${colour}${size}`
      const known = texts.get(key)
      if (known) return known
      // Scores keep bringing new texts. At 60 all are forgotten at once, and those still in use
      // are drawn again.
      if (texts.size >= MOST_TEXTS) texts.clear()
      // The width is estimated, not measured: four letters at size 17 get 70.4 by 27.2 pixels.
      // Much wider letters would be cut off.
      const letters = made(text.length * size * 0.8 + 16, size * 1.6, surface => {
        surface.font = `800 ${size}px ${FONT}`
        surface.textAlign = 'center'
        surface.textBaseline = 'middle'
        surface.lineJoin = 'round'
        surface.lineWidth = 4
        surface.strokeStyle = 'rgba(0, 0, 0, 0.45)'
        surface.strokeText(text, 0, 0)
        surface.fillStyle = colour
        surface.fillText(text, 0, 0)
      })
      texts.set(key, letters)
      return letters
    },
  }
}
export type Stamps = ReturnType<typeof stampsFor>
