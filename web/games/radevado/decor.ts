import { makeRng } from '../kit/random.ts'

const random = makeRng('radevado-deco')
/** After so many heights of the screen, the skyline begins anew. */
export const SKYLINE = 2.4

/** Places as shares of the window, sizes in pixels. */
export const stars = Array.from({ length: 60 }, () => ({
  x: random(),
  y: 0.6 * random(),
  radius: 0.7 + 1.4 * random(),
  twinkle: 6.28 * random(),
}))

/** Places, widths and speeds (a second) as shares of the window's width. */
export const clouds = Array.from({ length: 7 }, () => ({
  x: random(),
  y: 0.08 + 0.3 * random(),
  width: 0.18 + 0.2 * random(),
  speed: 0.006 + 0.01 * random(),
}))

/** Towers side by side, in heights of the screen. */
export const towers: { x: number; width: number; height: number }[] = []
for (let x = 0; x < SKYLINE; ) {
  const tower = { x, width: 0.06 + 0.1 * random(), height: 0.05 + 0.13 * random() }
  towers.push(tower)
  x += tower.width
}
