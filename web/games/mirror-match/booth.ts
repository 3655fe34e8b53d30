import { fade, glow, gradient, type Surface } from '../kit/paint.ts'
import { mulberry32 } from '../kit/random.ts'

/** The two players' colours, as the light falls from their sides. */
export const PLAYER_COLOURS = ['#ff5fa2', '#5fd0ff'] as const

/** A velvet curtain: folds of different widths, lit where a lamp stands. */
export function drawCurtain(surface: Surface, width: number, height: number, light: number) {
  const random = mulberry32(21)
  for (let x = -20; x < width; ) {
    const fold = 34 + 30 * random()
    const bright = 0.75 + 0.25 * random()
    surface.fillStyle = gradient(
      surface,
      [x, 0, x + fold, 0],
      [0, '#2a0610'],
      [0.28, fade('#a3193c', 0.72 * bright)],
      [0.46, fade('#d03556', 0.78 * bright)],
      [0.62, fade('#8a1533', 0.8 * bright)],
      [1, '#2a0610'],
    )
    surface.fillRect(x, 0, fold + 1, height)
    x += fold
  }
  const shade = (opacity: number) => `rgba(28, 8, 14, ${opacity * (1 - 0.45 * light)})`
  surface.fillStyle = gradient(
    surface,
    [0, 0, 0, height],
    [0, shade(0.9)],
    [0.24, shade(0.5)],
    [0.6, shade(0.55)],
    [1, shade(0.96)],
  )
  surface.fillRect(0, 0, width, height)
}

/** Around the mirror while people play: the curtain, with a light of each player's colour from their side. */
export function drawBooth(surface: Surface, width: number, height: number, isLit: boolean) {
  surface.fillStyle = '#1c080e'
  surface.fillRect(0, 0, width, height)
  drawCurtain(surface, width, height, isLit ? 1 : 0)
  surface.save()
  surface.globalCompositeOperation = 'lighter'
  const strength = isLit ? 0.28 : 0.22
  PLAYER_COLOURS.forEach((colour, side) => {
    glow(surface, side * width, 0.4 * height, Math.max(0.5 * width, 240), colour, strength, 1.5)
  })
  if (isLit) glow(surface, width / 2, 0.42 * height, 0.6 * Math.max(width, height), '#ffc869', 0.2)
  surface.restore()
}
