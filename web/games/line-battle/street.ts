import { fade, glow, gradient, type Surface } from '../kit/paint.ts'
import { mulberry32 } from '../kit/random.ts'
import { PIECES } from './pieces.ts'

const ROOFS = Object.values(PIECES).map(({ rotations }) => rotations[0]!)
const WINDOWS = ['#ffd6a0', '#ffd6a0', '#ffd6a0', '#ff9c7a', '#ff8cc3', '#8fe3ee']

/** Rows of houses from the farthest: colours of roof and foot, size of a square, height. */
const ROWS = [
  { top: '#b23a56', foot: '#8d2b50', size: 0.55, height: 1 },
  { top: '#742048', foot: '#4d163b', size: 0.85, height: 0.78 },
  { top: '#3a112c', foot: '#240c1e', size: 1.15, height: 0.5 },
]

export interface Street {
  /** Where sky and ground meet, in pixels from the top. */
  horizon: number
  /** Pixels of a square of the houses. */
  square: number
  /** Share of the windows that are lit. */
  lit: number
}

/** A street at dusk, lit from the horizon; its houses are built of the game's squares and carry its pieces as roofs. */
export function drawStreet(surface: Surface, width: number, height: number, street: Street) {
  const { horizon, square, lit } = street
  const random = mulberry32(8)
  surface.fillStyle = gradient(
    surface,
    [0, 0, 0, horizon],
    [0, '#1a0b14'],
    [0.2, '#2b0f2a'],
    [0.48, '#5c1846'],
    [0.72, '#a82d55'],
    [0.9, '#ea6a4e'],
    [1, '#ffb071'],
  )
  surface.fillRect(0, 0, width, horizon + 2)
  for (let n = 0; n < (width * horizon) / 5200; n++) {
    const y = (random() * horizon) / 2
    surface.fillStyle = `rgba(255, 226, 200, ${(0.55 * (1 - (2 * y) / horizon) * random()).toFixed(2)})`
    const star = random() < 0.2 ? 2.4 : 1.5
    surface.fillRect(random() * width, y, star, star)
  }
  glow(surface, width / 2, horizon, Math.max(width / 2, 240), '#ffd9a0', 0.7, 0.7)

  ROWS.forEach((row, depth) => {
    const size = square * row.size
    for (let x = -4 * size * random(); x < width; ) {
      const columns = 3 + Math.floor(random() * 4)
      const high = ((0.42 * horizon) / size) * row.height
      const floors = Math.floor(random() * random() * high) + (depth === 2 ? 0 : 4)
      const top = horizon - floors * size + (depth === 2 ? size : 0)
      surface.fillStyle = gradient(surface, [0, top, 0, horizon + 4 * size], [0, row.top], [1, row.foot])
      surface.fillRect(x, top, columns * size + 0.5, height - top)
      const roof = ROOFS[Math.floor(random() * ROOFS.length)]!
      const lowest = Math.max(...roof.map(([, y]) => y))
      if (random() < 0.75)
        for (const [cx, cy] of roof)
          if (cx < columns)
            surface.fillRect(x + cx * size, top - (lowest + 1 - cy) * size, size + 0.5, size + 0.5)

      const pane = 0.42 * size
      for (let floor = 0; floor < floors + 3; floor++)
        for (let column = 0; column < columns; column++) {
          const isLit = random() < lit * (depth ? 1 : 0.6)
          const [colour, strength] = [random(), 0.6 + 0.4 * random()]
          if (!isLit && !depth) continue
          surface.fillStyle = isLit
            ? fade(WINDOWS[Math.floor(colour * WINDOWS.length)]!, (depth ? 0.88 : 0.5) * strength)
            : 'rgba(0, 0, 0, 0.13)'
          const inset = (size - pane) / 2
          surface.fillRect(x + column * size + inset, top + floor * size + inset, pane, 1.15 * pane)
        }
      x += columns * size + (random() < 0.4 ? size * (depth === 2 ? 2 : 1) : 0)
    }
  })
}

/** Around the board: dark at the top and under the buttons, so that figures stay readable. */
export function drawPlayStreet(surface: Surface, width: number, height: number, lit: boolean) {
  const square = Math.max(15, Math.min(26, height / 35))
  const horizon = height * (width < height ? 0.66 : 0.89)
  drawStreet(surface, width, height, { horizon, square, lit: lit ? 1 : 0.22 })
  const night = (opacity: number) => `rgba(26, 11, 20, ${opacity})`
  surface.fillStyle = gradient(
    surface,
    [0, 0, 0, height],
    [0, night(lit ? 0.45 : 0.62)],
    [0.2, night(lit ? 0.05 : 0.2)],
    [0.72, night(lit ? 0.1 : 0.28)],
    [0.86, night(0.72)],
    [1, night(1)],
  )
  surface.fillRect(0, 0, width, height)
}
