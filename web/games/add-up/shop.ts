/*
 * Paints the backdrop of the board from back to front: tiled wall, shelves with cakes, a veil that
 * sets them at a distance, then lamps over it. Sizes follow from one unit, and one seeded random
 * function is handed down, so the order of its calls decides the picture. For play, the unit comes
 * from the height and a second veil dims the lamps as well.
 */
import { fade, glow, gradient, type Surface } from '../kit/paint.ts'
import { mulberry32 } from '../kit/random.ts'
import { sweet } from './sweets.ts'

const DAY = {
  ground: '#f3f1ed',
  wall: ['#f7f1e6', '#dff0e9', '#a9d8ca'],
  joint: 'rgba(255, 255, 255, 0.55)',
  /** Lies over what is far away. */
  air: '#e3f1ea',
  plank: '#fffaf2',
  edge: '#d8c3a5',
  shade: 'rgba(23, 78, 74, 0.18)',
  lamp: '#1f7a72',
  light: '#fff0c9',
} as const
const NIGHT = {
  ground: '#1a0b14',
  wall: ['#1a0b14', '#10262c', '#0f4347'],
  joint: 'rgba(120, 230, 210, 0.07)',
  air: '#10262c',
  plank: '#4c7d79',
  edge: '#1d3f42',
  shade: 'rgba(0, 0, 0, 0.4)',
  lamp: '#2dd4bf',
  light: '#ffc98a',
} as const
/**
 * Asked anew while drawing, so a change of theme shows with the next picture. Both palettes need
 * the same keys.
 */
const look = () => (document.documentElement.classList.contains('dark') ? NIGHT : DAY)

export interface Shop {
  /** Pixels of the smallest cake. */
  unit: number
  /** All lamps are on. */
  lit: boolean
  /** The lowest shelf, in pixels from the top. */
  floor: number
  /** How far away shelves and cakes are, 0 to 1: the farther, the quieter. */
  far: number
}

type Random = () => number

/** Two that are equal and their sum, or a cake of several layers. Returns how wide it is. */
function drawGroup(surface: Surface, x: number, y: number, unit: number, random: Random) {
  // A power of two from 2 to 256: a random 0.5 gives 2 ** 5 = 32.
  const value = 2 ** (1 + Math.floor(8 * random()))
  // `foot` is the height above the shelf. Whole pixels let nearly equal sizes share one picture in
  // the cache of sweet().
  const put = (value: number, left: number, foot: number, size: number) =>
    surface.drawImage(sweet(value, Math.round(size)), x + left, y - foot - size, size, size)
  if (random() < 0.6) {
    put(value, 0, 0, unit)
    put(value, 1.1 * unit, 0, unit)
    put(2 * value, 2.25 * unit, 0, 1.45 * unit)
    return 3.7 * unit
  }
  surface.fillStyle = look().plank
  surface.fillRect(x + 0.9 * unit, y - 0.5 * unit, 0.2 * unit, 0.5 * unit)
  surface.fillRect(x, y - 0.5 * unit, 2 * unit, 0.12 * unit)
  put(4 * value, 0.25 * unit, 0.6 * unit, 1.5 * unit)
  put(2 * value, 0.5 * unit, 1.9 * unit, unit)
  return 2 * unit
}

function drawShelf(surface: Surface, width: number, y: number, unit: number, random: Random) {
  const { shade, plank, edge } = look()
  // The shade ends 1.6 units down. The next shelf is 5 units down and its cakes rise 2.9 at most,
  // so they stay clear of it.
  surface.fillStyle = gradient(surface, [0, y, 0, y + 1.6 * unit], [0, shade], [1, 'rgba(0, 0, 0, 0)'])
  surface.fillRect(0, y, width, 1.6 * unit)
  // The row starts up to two units outside the left edge. The body adds the group's width, the
  // header a gap of 0.7 to 2.2 units.
  for (let x = -2 * unit * random(); x < width; x += (0.7 + 1.5 * random()) * unit)
    x += drawGroup(surface, x, y, unit, random)
  surface.fillStyle = plank
  surface.fillRect(0, y, width, 0.22 * unit)
  surface.fillStyle = edge
  surface.fillRect(0, y + 0.22 * unit, width, 0.12 * unit)
}

function drawLamp(surface: Surface, x: number, y: number, unit: number, isOn: boolean) {
  const { lamp, light } = look()
  surface.fillStyle = fade(lamp, 0.8)
  surface.fillRect(x - 1, 0, 2, y)
  surface.fillStyle = isOn ? '#fff8ea' : fade(light, 0.35)
  surface.beginPath()
  surface.arc(x, y + unit, 0.45 * unit, 0, Math.PI)
  surface.fill()
  surface.fillStyle = lamp
  surface.beginPath()
  surface.roundRect(x - unit, y, 2 * unit, 1.05 * unit, [unit, unit, 0.15 * unit, 0.15 * unit])
  surface.fill()
  if (isOn) glow(surface, x, y + 1.3 * unit, 6.5 * unit, light, 0.75)
}

/** A cake shop: tiled wall, shelves with little square cakes, lamps. Open by day, and late. */
export function drawShop(surface: Surface, width: number, height: number, { unit, lit, floor, far }: Shop) {
  const { wall, joint, air } = look()
  // The fixed seed keeps the cakes in place from one redraw to the next. Shelves take their
  // numbers before the lamps do, so `lit` changes no cake.
  const random = mulberry32(21)
  surface.fillStyle = gradient(surface, [0, 0, 0, floor], [0, wall[0]], [0.4, wall[1]], [1, wall[2]])
  surface.fillRect(0, 0, width, height)
  surface.strokeStyle = joint
  surface.lineWidth = 1.5
  const tile = 2.4 * unit
  surface.beginPath()
  // Rows are counted so that the last one ends at the floor: with a floor of 500 and tiles of 48
  // they begin at -28, and the last at 452.
  for (let y = (floor % tile) - tile; y < floor; y += tile)
    for (let x = -tile / 2; x < width; x += tile)
      surface.roundRect(x + 2, y + 2, tile - 4, tile - 4, 0.2 * tile)
  surface.stroke()
  for (let y = floor; y > 0; y -= 5 * unit) drawShelf(surface, width, y, unit, random)
  surface.fillStyle = fade(air, far)
  surface.fillRect(0, 0, width, height)
  for (let x = 2.4 * unit; x < width; x += 7.5 * unit)
    drawLamp(surface, x, (2 + 2 * random()) * unit, unit, lit || random() < 0.3)
}

/** Around the board: quiet enough for figures. */
export function drawPlayShop(surface: Surface, width: number, height: number, lit: boolean) {
  // A height of 720 gives 30; below 480 it stays 20, above 960 it stays 40.
  const unit = Math.max(20, Math.min(40, height / 24))
  drawShop(surface, width, height, { unit, lit, floor: height - 2 * unit, far: lit ? 0.1 : 0.5 })
  surface.fillStyle = fade(look().ground, lit ? 0.1 : 0.42)
  surface.fillRect(0, 0, width, height)
}
