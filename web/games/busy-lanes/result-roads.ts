import type { DrawScores } from '#core/globals/games.ts'
import { glow, type Surface } from '../kit/paint.ts'
import { isBusy, type Lane, START_LANE } from './road.ts'

/** Thinner lanes can't be told apart: then one stands for several. */
const THINNEST = 6
const THICKEST = 26
/** To the right for each pixel up, as the road is seen in play. */
const SLANT = 0.2

const GRASS = ['#baf455', '#a9e843']
const ROAD = '#454a59'

/** A stretch of road with a zebra crossing over every lane. */
function drawRoad(
  surface: Surface,
  x: number,
  foot: number,
  wide: number,
  long: number,
  lanes: (Lane | undefined)[],
) {
  surface.save()
  surface.transform(1, 0, -SLANT, 1, x, foot)
  const high = long / lanes.length
  const left = -wide / 2
  // It is as thick as a kerb.
  surface.fillStyle = '#2b2f3d'
  surface.fillRect(left, 0, wide, 7)
  lanes.forEach((lane, n) => {
    const top = -(n + 1) * high
    const busy = n > 0 && (!lane || isBusy(lane))
    surface.fillStyle = busy ? ROAD : GRASS[n % 2]!
    surface.fillRect(left, top, wide, high + 0.5)
    if (!busy) return
    surface.fillStyle = '#f4f6ff'
    const bars = Math.max(1, Math.round(high / 9))
    for (let bar = 0; bar < bars; bar++)
      surface.fillRect(0.56 * left, top + ((bar + 0.25) * high) / bars, 0.56 * wide, (0.5 * high) / bars)
  })
  surface.restore()
}

/** The board beside a road that says how far one has come. */
function drawPlate(surface: Surface, x: number, y: number, wide: number, high: number) {
  surface.fillStyle = '#9aa3b8'
  surface.fillRect(x - 3, y, 6, high * 0.9)
  surface.beginPath()
  surface.roundRect(x - wide / 2, y - high / 2, wide, high, 0.22 * high)
  surface.fillStyle = '#fff'
  surface.fill()
  surface.beginPath()
  surface.roundRect(x - wide / 2 + 3, y - high / 2 + 3, wide - 6, high - 6, 0.17 * high)
  surface.fillStyle = '#1d5fd6'
  surface.fill()
}

/** A score is the road that was crossed; whoever crossed it stands at its end. */
export const drawRoads =
  (road: () => Lane[]): DrawScores =>
  (surface, width, height, scores) => {
    const isDuel = scores.length > 1
    const most = Math.max(...scores, 1)
    const face = Math.min(isDuel ? 140 : 160, 0.3 * width, 0.36 * height)
    const plate = 0.42 * face
    const room = height - 1.1 * plate - 1.02 * face - 4
    const lanes = road().slice(START_LANE)
    const reach = Math.min(room, THICKEST * (most + 1))
    // A short road stands in the middle.
    const foot = height - 1.1 * plate - (room - reach) / 2
    return scores.map((score, n) => {
      const own = Math.max(0, Math.floor(score))
      const long = Math.max(0.2 * face, (reach * (own + 1)) / (most + 1))
      const count = Math.min(own + 1, Math.max(1, Math.floor(long / THINNEST)))
      const wide = 0.86 * face
      const shift = isDuel ? (n ? 1 : -1) * Math.min(0.24 * width, 0.85 * face) : 0
      const x = width / 2 + shift - (SLANT * reach) / 2
      const end = { x: x + SLANT * long, y: foot - long }
      if (own === most) glow(surface, end.x, end.y - 0.3 * face, 1.3 * face, '#ffe9a8', 0.55)
      drawRoad(
        surface,
        x,
        foot,
        wide,
        long,
        Array.from({ length: count }, (_, at) => lanes[Math.floor((at * (own + 1)) / count)]),
      )
      const digits = String(own).length
      const board = { x, y: foot + 0.1 * plate, high: plate, wide: plate * (0.9 + 0.45 * digits) }
      drawPlate(surface, board.x, board.y, board.wide, board.high)
      return {
        x: end.x,
        y: end.y - 0.4 * face,
        size: face,
        figure: { x: board.x, y: board.y, size: 0.66 * plate },
      }
    })
  }
