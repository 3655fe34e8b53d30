/*
 * Paints the night sky and the villa from fixed shapes, in one of two sets of colours: night or
 * lightning. There is no depth but the order of drawing: what comes later covers what came before,
 * so the sky has to be painted before the villa. The villa keeps to its own units, and whoever
 * calls it moves and scales the surface beforehand.
 */
import { type Box, glow, gradient, type Surface } from '../kit/paint.ts'

/** The villa in its own units; both detectives stand before it. */
export const VILLA = { width: 350, height: 250 }

/** One window for each suspect, in their order. */
export const WINDOWS: Box[] = [110, 182].flatMap(y =>
  [48, 147, 246].map(x => ({ x, y, width: 56, height: 58 })),
)

interface Colours {
  wall: [string, string]
  roof: string
  edge: string
  frame: string
  pane: string
  pine: string
}
const NIGHT: Colours = {
  wall: ['#2c2344', '#1a132c'],
  roof: '#161026',
  edge: '#5a5484',
  frame: '#463b66',
  pane: '#0e0a1a',
  pine: '#120c1f',
}
/** For the moment of a flash. */
const LIGHTNING: Colours = {
  wall: ['#6f6a9c', '#3b3560'],
  roof: '#2a2346',
  edge: '#e6e4ff',
  frame: '#a9a3d6',
  pane: '#1c1634',
  pine: '#1a1330',
}

function polygon(surface: Surface, colour: string, ...points: [number, number][]) {
  surface.fillStyle = colour
  surface.beginPath()
  // On an empty path the first lineTo only sets the starting point, and fill closes the shape by
  // itself.
  for (const [x, y] of points) surface.lineTo(x, y)
  surface.fill()
}

function pine(surface: Surface, x: number, foot: number, height: number, colour: string) {
  const wide = height * 0.2
  // Four tiers, each wider than the one above and overlapping it. At a height of 200 they begin 40
  // apart but are 72 high, and their half widths grow from 18 to 42.
  for (let n = 0; n < 4; n++) {
    const top = foot - height + (n * height) / 5
    const half = wide * (0.45 + n * 0.2)
    polygon(surface, colour, [x, top], [x + half, top + height * 0.36], [x - half, top + height * 0.36])
  }
  // The trunk comes last but in the same colour, so only its lowest bit stands out below the
  // tiers.
  polygon(surface, colour, [x - 3, foot - 30], [x + 3, foot - 30], [x + 3, foot], [x - 3, foot])
}

/** Draws it at the surface's origin, one unit a pixel. */
export function drawVilla(surface: Surface, isLit = false) {
  // Renamed, or the colour would hide the function `pine` that is called below.
  const { wall, roof, edge, frame, pane, pine: needles } = isLit ? LIGHTNING : NIGHT
  for (const [x, height] of [
    [-26, 190],
    [8, 150],
    [342, 160],
    [376, 205],
  ] as const)
    pine(surface, x, 252, height, needles)

  // Drawn before the roof, which covers them from 42 down and leaves 22 units standing out.
  for (const x of [78, 258]) polygon(surface, wall[0], [x, 20], [x + 18, 20], [x + 18, 70], [x, 70])
  polygon(surface, roof, [12, 100], [58, 42], [292, 42], [338, 100])
  surface.fillStyle = gradient(surface, [0, 90, 0, 250], [0, wall[0]], [1, wall[1]])
  surface.fillRect(30, 98, 290, 154)
  // The gable takes the wall's gradient. Above 90, where that begins, it has the first colour
  // throughout.
  surface.beginPath()
  surface.moveTo(112, 100)
  surface.lineTo(175, 12)
  surface.lineTo(238, 100)
  surface.fill()
  surface.lineWidth = 3
  surface.strokeStyle = edge
  surface.beginPath()
  surface.moveTo(104, 104)
  surface.lineTo(175, 6)
  surface.lineTo(246, 104)
  // The ridge and the eaves stop short at the gable, so no line runs across it.
  surface.moveTo(58, 42)
  surface.lineTo(146, 42)
  surface.moveTo(204, 42)
  surface.lineTo(292, 42)
  surface.moveTo(10, 101)
  surface.lineTo(100, 101)
  surface.moveTo(250, 101)
  surface.lineTo(340, 101)
  surface.stroke()

  // The study: the one lamp that still burns.
  glow(surface, 175, 68, 46, '#ffb020', 0.5)
  surface.fillStyle = '#ffc85a'
  surface.beginPath()
  surface.arc(175, 68, 13, 0, 7)
  surface.fill()
  surface.strokeStyle = frame
  surface.beginPath()
  // An angle of 7 is more than a full turn, which makes a whole circle. The line is still 3 wide
  // from the edges above.
  surface.arc(175, 68, 13, 0, 7)
  surface.moveTo(175, 55)
  surface.lineTo(175, 81)
  surface.moveTo(162, 68)
  surface.lineTo(188, 68)
  surface.stroke()

  for (const { x, y, width, height } of WINDOWS) {
    surface.fillStyle = frame
    surface.fillRect(x - 4, y - 4, width + 8, height + 8)
    surface.fillStyle = pane
    surface.fillRect(x, y, width, height)
    surface.fillStyle = edge
    // The sill overlaps the frame by one unit, so no gap shows between them.
    surface.fillRect(x - 7, y + height + 3, width + 14, 4)
  }
}

/** Night sky over the whole surface, with the moon behind its clouds. */
export function drawSky(
  surface: Surface,
  width: number,
  height: number,
  moon: { x: number; y: number },
  isLit = false,
) {
  const colours = isLit ? ['#1c1638', '#443c70', '#6d66a0'] : ['#0d0710', '#1d1533', '#33294f']
  surface.fillStyle = gradient(
    surface,
    [0, 0, 0, height],
    [0, colours[0]!],
    [0.55, colours[1]!],
    [1, colours[2]!],
  )
  surface.fillRect(0, 0, width, height)
  // Half the shorter side: on 400 by 800 the glow reaches 200 and the moon's disc has a radius of
  // 20.
  const size = Math.min(width, height) * 0.5
  glow(surface, moon.x, moon.y, size, '#8f9cc4', isLit ? 0.8 : 0.38)
  surface.fillStyle = isLit ? '#fff' : '#c9d0ea'
  surface.beginPath()
  surface.arc(moon.x, moon.y, size * 0.1, 0, 7)
  surface.fill()
}
