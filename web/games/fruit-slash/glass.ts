/*
 * Draws scores as glasses of juice. `drawGlasses` works out size, place and filling for each score
 * and hands them to `drawGlass`, which paints around the middle of the foot, with heights
 * negative. `outline` gives the shape both to clip the juice and to stroke the wall. What comes
 * back tells the caller where to put each face and figure, which are not painted here.
 */
import type { DrawScores } from '#core/globals/games.ts'
import { clamp } from '../kit/numbers.ts'
import { fade, glow, gradient, mix, type Surface } from '../kit/paint.ts'
import { drawSlice } from './slice.ts'

/** Alone, a glass is half full with so many points. */
const HALF_FULL = 40
/** Juices from the bottom up, as they were poured. */
const JUICES = ['#e11d48', '#fb4d6d', '#f97316', '#fbbf24', '#a3e635']

interface Glass {
  /** Middle of its foot. */
  x: number
  y: number
  width: number
  height: number
  /** Share that is filled. */
  full: number
}

/**
 * The path is left open at the rim, so a stroke draws no lid, while a clip closes it by itself.
 * `inset` moves sides and base inwards but not the rim.
 */
function outline(surface: Surface, { width, height }: Glass, inset = 0) {
  const [top, foot] = [width / 2 - inset, 0.4 * width - inset]
  surface.beginPath()
  surface.moveTo(-top, -height)
  surface.lineTo(-foot, -0.1 * width - inset)
  surface.quadraticCurveTo(-foot + 0.02 * width, -inset, -foot + 0.12 * width, -inset)
  surface.lineTo(foot - 0.12 * width, -inset)
  surface.quadraticCurveTo(foot - 0.02 * width, -inset, foot, -0.1 * width - inset)
  surface.lineTo(top, -height)
}

function drawGlass(surface: Surface, glass: Glass) {
  const { x, y, width, height, full } = glass
  const thick = Math.max(3, 0.035 * width)
  // Height 200, wall 5 and half full give -5 - 0.5 * 195 = -102.5; empty, the level lies on the
  // inner base.
  const level = -thick - full * (height - thick)
  surface.save()
  surface.translate(x, y)
  // A straw stands in it, and a slice sits on its rim.
  surface.lineCap = 'round'
  surface.lineWidth = 0.07 * width
  surface.strokeStyle = '#fff1f7'
  surface.beginPath()
  surface.moveTo(0.1 * width, -0.1 * height)
  surface.lineTo(0.36 * width, -height - 0.2 * width)
  surface.lineTo(0.6 * width, -height - 0.3 * width)
  surface.stroke()
  // The same path is stroked again in dashes, which makes the stripes. Flat caps keep the dashes
  // from growing into the gaps.
  surface.setLineDash([0.07 * width, 0.16 * width])
  surface.lineCap = 'butt'
  surface.strokeStyle = '#ec1380'
  surface.stroke()
  // The wall is stroked before the outer restore and would be dashed too without this.
  surface.setLineDash([])

  surface.save()
  outline(surface, glass, thick)
  surface.clip()
  surface.fillStyle = 'rgba(190, 255, 235, 0.14)'
  surface.fillRect(-width, -height, 2 * width, height)
  const stops = JUICES.map((juice, n) => [n / (JUICES.length - 1), juice] as [number, string])
  // The colours spread over at least 0.4 of the height, so a little juice shows the lower ones
  // only.
  surface.fillStyle = gradient(surface, [0, 0, 0, Math.min(level, -0.4 * height)], ...stops)
  surface.fillRect(-width, level, 2 * width, -level)
  surface.fillStyle = 'rgba(255, 255, 255, 0.4)'
  surface.beginPath()
  surface.ellipse(0, level, 0.5 * width, 0.045 * width, 0, 0, 2 * Math.PI)
  if (full > 0) surface.fill()
  // Bubbles follow from `n` alone and so stay put when drawn again. They lie between 5 and 95
  // percent of the juice's height.
  for (let n = 0; n < 14 * full; n++) {
    const [dx, up] = [0.36 * width * Math.sin(7 * n + 1), ((n * 0.37) % 1) * 0.9 + 0.05]
    surface.beginPath()
    surface.arc(dx, level * up, (0.012 + 0.012 * (n % 3)) * width, 0, 2 * Math.PI)
    surface.fill()
  }
  surface.fillStyle = gradient(
    surface,
    [-width / 2, 0, width / 2, 0],
    [0, 'rgba(255, 255, 255, 0.34)'],
    [0.14, 'rgba(255, 255, 255, 0.08)'],
    [0.7, 'rgba(4, 25, 31, 0)'],
    [1, 'rgba(4, 25, 31, 0.3)'],
  )
  surface.fillRect(-width, -height, 2 * width, height)
  surface.restore()

  outline(surface, glass, thick / 2)
  surface.lineWidth = thick
  surface.lineJoin = surface.lineCap = 'round'
  surface.strokeStyle = gradient(
    surface,
    [0, -height, 0, 0],
    [0, 'rgba(255, 255, 255, 0.9)'],
    [1, 'rgba(255, 255, 255, 0.55)'],
  )
  surface.stroke()
  surface.save()
  surface.translate(-0.5 * width, -0.93 * height)
  surface.rotate(-0.9)
  surface.scale(0.26 * width, 0.26 * width)
  drawSlice(surface)
  surface.restore()
  surface.restore()
}

/** The score is a glass of juice; whoever pressed it swims on top. */
export const drawGlasses: DrawScores = (surface, width, height, scores) => {
  const isDuel = scores.length > 1
  // At least 1, so that scores of zero neither divide by zero nor get the winner's glow.
  const most = Math.max(...scores, 1)
  const wide = Math.min(isDuel ? 0.34 * width : 0.44 * width, 0.46 * height, 190)
  const face = 0.74 * wide
  const foot = height - 14
  // Above a full glass there is room for the face.
  const high = Math.min(height - 14 - 0.5 * face - 8, 2.1 * wide)
  return scores.map((score, n) => {
    const own = Math.max(0, score)
    // Alone, 40 points give 0.5 and 120 give 0.75, never quite 1. In a duel the leader has 1.
    const share = isDuel ? own / most : own / (own + HALF_FULL)
    // Zero stays an empty glass; the least score above it starts past 0.24, and 40 points alone
    // give 0.58.
    const full = own && clamp(0.24 + 0.68 * share, 0, 0.92)
    const x = width / 2 + (isDuel ? (n ? 0.72 : -0.68) * wide : 0)
    if (own === most) glow(surface, x, foot - 0.6 * high, 1.5 * wide, '#ffb649', 0.5)
    surface.fillStyle = fade(mix('#04191f', '#000000', 0.2), 0.5)
    surface.beginPath()
    surface.ellipse(x, foot, 0.6 * wide, 0.07 * wide, 0, 0, 2 * Math.PI)
    surface.fill()
    drawGlass(surface, { x, y: foot, width: wide, height: high, full })
    const level = foot - full * high
    // The face rides a little above the juice but sinks no lower than 0.6 of its size above the
    // foot.
    const swims = Math.min(level - 0.15 * face, foot - 0.6 * face)
    const size = 0.36 * wide
    const below = (swims + 0.5 * face + foot) / 2
    // A face that lies on the ground leaves room above it only.
    const figure = foot - below > 0.62 * size ? below : swims - 0.5 * face - 0.7 * size
    return { x, y: swims, size: face, figure: { x, y: figure, size } }
  })
}
