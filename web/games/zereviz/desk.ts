/*
 * Paints a desk strewn with letters, and on them, when lit, the secret drawings. All chance comes
 * from one fixed seed, so the same size gives the same desk, lit or not. The letters are painted
 * at once while their secrets wait in a list until the lamp's light lies over everything. The desk
 * for a round is the same picture under a veil.
 */
import { clamp } from '../kit/numbers.ts'
import { fade, glow, gradient, mix, type Surface } from '../kit/paint.ts'
import { mulberry32 } from '../kit/random.ts'

const NIGHT = '#1d0b26'
const PAPER = '#fbf0dc'
const LAMP = '#c026d3'
/** What is written in invisible ink shines in these. */
const INKS = ['#f5a8ff', '#7ee8ff', '#ffe08a']

/** Drawings of one stroke, 24 units wide around their middle. */
const SECRETS = [
  'M0 9C-13 -1 -9 -10 -4 -9Q-1 -8 0 -4Q1 -8 4 -9C9 -10 13 -1 0 9Z',
  'M-11 6Q-4 -8 10 -5M4 -9L11 -5L7 2',
  'M-5 -5Q-5 -11 1 -11Q8 -11 7 -5Q6 -1 1 1V4M1 9V9.500',
  'M0 -11L3 -3L11 -3L5 2L7 10L0 5L-7 10L-5 2L-11 -3L-3 -3Z',
  'M-10 0A10 10 0 1 0 10 0A10 10 0 1 0 -10 0M-4 -3V-2.500M4 -3V-2.500M-5 3Q0 8 5 3',
]

/** Somebody's letter, from its front: stripes, a stamp, a postmark. */
function drawLetter(surface: Surface, wide: number, dim: number, tint: string) {
  const high = 0.62 * wide
  // All colours of the letter darken by the same amount.
  const shade = (colour: string) => mix(colour, NIGHT, dim)
  surface.fillStyle = fade('#0a0210', 0.5)
  // The shadow, a little to the right and further down.
  surface.beginPath()
  surface.roundRect(-wide / 2 + 3, -high / 2 + 6, wide, high, 4)
  surface.fill()
  surface.fillStyle = shade(PAPER)
  surface.beginPath()
  surface.roundRect(-wide / 2, -high / 2, wide, high, 4)
  surface.fill()
  surface.save()
  // Clips to the envelope's outline, which is still the current path, so the slanted stripes end
  // at its edge.
  surface.clip()
  const band = wide / 16
  for (let n = 0; n < 34; n++) {
    // Pink, paper, blue, paper, and again from the start.
    surface.fillStyle = n % 2 ? shade(PAPER) : shade(n % 4 ? '#38bdf8' : '#ec1380')
    surface.beginPath()
    const x = -wide / 2 + (n - 8) * band
    surface.moveTo(x, high / 2)
    surface.lineTo(x + high, -high / 2)
    surface.lineTo(x + high + band, -high / 2)
    surface.lineTo(x + band, high / 2)
    surface.fill()
  }
  surface.restore()
  surface.fillStyle = shade(PAPER)
  const edge = 0.045 * wide
  // Covers the stripes but for a border: 9 pixels on a letter 200 wide.
  surface.fillRect(-wide / 2 + edge, -high / 2 + edge, wide - 2 * edge, high - 2 * edge)
  surface.fillStyle = shade(tint)
  surface.fillRect(0.24 * wide, -0.36 * high, 0.16 * wide, 0.34 * high)
  surface.strokeStyle = shade('#8a6a8c')
  surface.lineWidth = wide / 90
  surface.beginPath()
  for (const r of [0.09, 0.065]) {
    // Moves to where the ring begins, or a line would join the two rings.
    surface.moveTo((0.19 + r) * wide, -0.12 * high)
    surface.arc(0.19 * wide, -0.12 * high, r * wide, 0, 7)
  }
  for (const y of [0.08, 0.2, 0.32]) {
    surface.moveTo(-0.34 * wide, y * high)
    // Each line ends a little further left than the one above, at 0.1, 0.052 and 0.004 of the
    // width.
    surface.lineTo((0.1 - 0.4 * (y - 0.08)) * wide, y * high)
  }
  surface.stroke()
}

function drawSecret(surface: Surface, path: string, colour: string, size: number) {
  // The scale stays on the surface, and the line widths grow with it; the caller has to save and
  // restore.
  surface.scale(size / 24, size / 24)
  surface.lineCap = surface.lineJoin = 'round'
  const line = new Path2D(path)
  // From wide and faint to thin and strong, which together look like a glow.
  for (const [width, strength] of [
    [6, 0.08],
    [3.4, 0.16],
    [1.1, 0.85],
  ] as const) {
    surface.strokeStyle = fade(colour, strength)
    surface.lineWidth = width
    surface.stroke(line)
  }
}

/** A desk full of letters at night. Under the violet lamp, what was written in invisible ink begins to shine. */
export function drawDesk(surface: Surface, width: number, height: number, lit: boolean) {
  // Each letter takes seven numbers whether lit or not. A draw that depended on `lit` would make
  // the letters jump when the lamp goes on.
  const random = mulberry32(11)
  surface.fillStyle = gradient(surface, [0, 0, 0, height], [0, '#2b1038'], [0.45, '#3b1450'], [1, NIGHT])
  surface.fillRect(0, 0, width, height)
  // Boards of the desk.
  surface.fillStyle = fade('#0a0210', 0.16)
  for (let y = 0.06 * height; y < height; y += height / 7) surface.fillRect(0, y, width, 2)

  // On 400 by 800 this is 0.34 * 480 = 163, which gives 2 columns and 6 rows.
  const wide = clamp(0.34 * Math.max(width, 0.6 * height), 130, 300)
  const columns = Math.max(2, Math.round(width / wide))
  const rows = Math.max(3, Math.round(height / (0.8 * wide)))
  // A place within the middle quarter of its cell: the first of 2 cells over 400 lies between 75
  // and 125.
  const at = (n: number, of: number, length: number) =>
    ((n + 0.5 * (1 + 0.5 * (random() - 0.5))) / of) * length
  const shining: (() => void)[] = []
  for (let row = 0; row < rows; row++)
    for (let column = 0; column < columns; column++) {
      const [x, y] = [at(column, columns, width), at(row, rows, height)]
      const turn = 0.9 * (random() - 0.5)
      const [tint, secret, ink] = [0, 0, 0].map(() => Math.floor(100 * random())) as [number, number, number]
      const put = (draw: () => void) => {
        surface.save()
        surface.translate(x, y)
        surface.rotate(turn)
        draw()
        surface.restore()
      }
      put(() => drawLetter(surface, wide * (0.8 + 0.3 * random()), lit ? 0.76 : 0.84, INKS[tint % 3]!))
      // Keeps the letter's place and turn, so the drawing lies on it. Painted right away, it could
      // be covered by the next letters.
      shining.push(() =>
        put(() => drawSecret(surface, SECRETS[secret % SECRETS.length]!, INKS[ink % 3]!, 0.36 * wide)),
      )
    }
  surface.save()
  // Adds the lamp's light to the colours beneath instead of covering them.
  surface.globalCompositeOperation = 'lighter'
  glow(surface, width / 2, 0.2 * height, 0.75 * Math.max(width, height), LAMP, lit ? 0.36 : 0.16)
  surface.restore()
  if (lit) for (const shine of shining) shine()
}

/** Around the cards of a round: quiet enough to read before it. */
export function drawPlayDesk(surface: Surface, width: number, height: number, lit: boolean) {
  drawDesk(surface, width, height, lit)
  const veil = lit ? 0.2 : 0.45
  // Below the gradient's end its last colour goes on, so the veil reaches the bottom. It is
  // thinner when lit, to let the ink shine through.
  surface.fillStyle = gradient(
    surface,
    [0, 0, 0, 0.34 * height],
    [0, fade(NIGHT, 0.8)],
    [1, fade(NIGHT, veil)],
  )
  surface.fillRect(0, 0, width, height)
}
