/*
 * Paints cars seen from behind into canvases of their own and stamps those onto the scene at the
 * size the distance asks for. Both painters first move the origin to the middle of the ground
 * line, so x runs from -100 to 100 across the body and heights are negative. They lay down shadow
 * and wheels, then paint body, windows and lights over them, so the order of the calls is part of
 * the look. drawCar relies on the same layout: it puts that origin at the place it is given.
 */
import { fade, glow, gradient, mix, picture, type Surface } from '../../kit/paint.ts'

/** Cars are drawn 200 wide on a ground line, with room for their shadow and light. */
const WIDE = 240
const HIGH = 120
/**
 * The shadow reaches 11 below this line and 105 to either side of the middle; 20 below and 120 to
 * a side hold it uncut.
 */
const GROUND = 100

/**
 * Fills with whatever fillStyle is set, as shape does too, so one colour holds for several calls
 * in a row.
 */
const box = (surface: Surface, x: number, y: number, wide: number, high: number, r: number | number[]) => {
  surface.beginPath()
  surface.roundRect(x, y, wide, high, r)
  surface.fill()
}
const shape = (surface: Surface, ...points: [number, number][]) => {
  surface.beginPath()
  // On an empty path the first lineTo just sets the starting point, so no moveTo is needed.
  for (const [x, y] of points) surface.lineTo(x, y)
  surface.closePath()
  surface.fill()
}

function drawGround(surface: Surface) {
  surface.fillStyle = 'rgba(0, 0, 0, 0.45)'
  surface.beginPath()
  surface.ellipse(0, -1, 105, 12, 0, 0, 2 * Math.PI)
  surface.fill()
}
function drawWheels(surface: Surface) {
  for (const side of [-1, 1]) {
    surface.fillStyle = '#0b0612'
    // Each tyre spans 63 to 97 from the middle and ends at 0, the ground line. Both bodies end at
    // -10 and hide what is above that.
    box(surface, side * 80 - 17, -32, 34, 32, 7)
    surface.fillStyle = '#2b2238'
    box(surface, side * 80 - 12, -8, 24, 3, 1)
  }
}
const light = (surface: Surface, x: number, y: number, wide: number, high: number, colour: string) => {
  surface.fillStyle = colour
  box(surface, x, y, wide, high, high / 2.4)
  // A pale streak inside the lamp: in one 12 high it starts 3.84 down and is 3.36 high.
  surface.fillStyle = mix(colour, '#ffffff', 0.65)
  box(surface, x + 4, y + high * 0.32, wide - 8, high * 0.28, 1)
}

/** Somebody else's car from behind, turned a little towards where the road leads. */
export const trafficPicture = (colour: string, window = '#120a1e') =>
  picture(
    WIDE,
    HIGH,
    surface => {
      surface.translate(WIDE / 2, GROUND)
      drawGround(surface)
      drawWheels(surface)
      const side = mix(colour, '#0c0618', 0.5)
      // Darker flanks make the flat body look round. The full colour holds from x -68 to 68, as
      // 0.16 of 200 is 32.
      surface.fillStyle = gradient(
        surface,
        [-100, 0, 100, 0],
        [0, side],
        [0.16, colour],
        [0.84, colour],
        [1, side],
      )
      box(surface, -100, -46, 200, 36, 14)
      shape(surface, [-92, -40], [-66, -78], [66, -78], [92, -40])
      surface.fillStyle = fade('#ffffff', 0.35)
      box(surface, -62, -79, 124, 4, 2)
      box(surface, -90, -45, 180, 3, 1.5)
      // The window is painted over the cabin, not cut out of it, so a translucent one lets the
      // car's colour through.
      surface.fillStyle = window
      shape(surface, [-70, -44], [-54, -73], [54, -73], [70, -44])
      surface.fillStyle = fade('#ffffff', 0.14)
      shape(surface, [-40, -44], [-24, -73], [-6, -73], [-22, -44])
      surface.fillStyle = mix(colour, '#0c0618', 0.72)
      box(surface, -96, -22, 192, 12, 5)
      glow(surface, -68, -32, 36, '#ff4d6d', 0.6)
      glow(surface, 68, -32, 36, '#ff4d6d', 0.6)
      light(surface, -88, -38, 38, 12, '#ff4d6d')
      light(surface, 50, -38, 38, 12, '#ff4d6d')
      surface.fillStyle = '#f4f1f8'
      box(surface, -15, -36, 30, 9, 2)
    },
    2,
  )

/** The player's own: `yaw` -1 to 1, as far as it is turned into a bend. */
export const ownPicture = (yaw: number, boosts: boolean) =>
  picture(
    WIDE,
    HIGH,
    surface => {
      const tail = boosts ? '#22d3ee' : '#ff4d6d'
      surface.translate(WIDE / 2, GROUND)
      drawGround(surface)
      drawWheels(surface)
      // The higher a part sits, the more it shifts: the shoulders move by lean, the roof by twice
      // that. At yaw 1 the roof's edges go from -42 and 42 to -24 and 60.
      const lean = yaw * 9
      // The bright spot wanders from 0.3 to 0.7 across the body. A yaw beyond 2.5 either way would
      // push the stop out of 0 to 1, which a canvas gradient refuses.
      const sides = gradient(
        surface,
        [-100, 0, 100, 0],
        [0, '#a30d58'],
        [0.5 + 0.2 * yaw, '#ec1380'],
        [1, '#a30d58'],
      )
      surface.fillStyle = sides
      box(surface, -100, -48, 200, 38, [16, 16, 10, 10])
      shape(surface, [-94, -40], [-74 + lean, -60], [74 + lean, -60], [94, -40])
      // The cabin
      surface.fillStyle = '#b30f63'
      shape(surface, [-62 + lean, -58], [-42 + 2 * lean, -83], [42 + 2 * lean, -83], [62 + lean, -58])
      surface.fillStyle = gradient(surface, [0, -80, 0, -56], [0, '#3b2a63'], [1, '#120a24'])
      shape(surface, [-55 + lean, -59], [-38 + 2 * lean, -79], [38 + 2 * lean, -79], [55 + lean, -59])
      surface.fillStyle = fade('#ffffff', 0.28)
      shape(surface, [-30 + lean, -59], [-16 + 2 * lean, -79], [-4 + 2 * lean, -79], [-18 + lean, -59])
      surface.fillStyle = fade('#ffb3da', 0.9)
      box(surface, -40 + 2 * lean, -84, 80, 2.5, 1)
      // Spoiler
      surface.fillStyle = '#5c0631'
      for (const side of [-1, 1]) box(surface, side * 66 - 4 + 0.6 * lean, -64, 8, 14, 2)
      surface.fillStyle = '#7c0a43'
      box(surface, -98 + lean, -70, 196, 9, 4)
      surface.fillStyle = fade('#ff8cc3', 0.85)
      box(surface, -94 + lean, -70, 188, 2, 1)
      // Lights
      surface.fillStyle = '#1a0714'
      box(surface, -92, -43, 184, 17, 6)
      glow(surface, -60, -35, 52, tail, 0.55, 0.6)
      glow(surface, 60, -35, 52, tail, 0.55, 0.6)
      light(surface, -88, -39, 66, 9, tail)
      light(surface, 22, -39, 66, 9, tail)
      surface.fillStyle = fade(tail, 0.7)
      surface.fillRect(-22, -36, 44, 3)
      surface.fillStyle = '#2a0b1c'
      box(surface, -70, -22, 140, 12, 5)
      for (const x of [-36, 36]) {
        surface.fillStyle = '#c9bfd4'
        surface.beginPath()
        // An end angle of 7 is more than a full turn, which the canvas draws as a whole circle.
        surface.arc(x, -14, 6.5, 0, 7)
        surface.fill()
        surface.fillStyle = '#0b0612'
        surface.beginPath()
        surface.arc(x, -14, 4.2, 0, 7)
        surface.fill()
      }
    },
    2,
  )

/** Stamps a car with its wheels at a place; `half` is its half-width in pixels. */
export function drawCar(surface: Surface, image: HTMLCanvasElement, x: number, y: number, half: number) {
  // Pixels for each unit of the picture. With half = 50 it is 0.5: the picture is stamped 120 by
  // 60, from 60 left of x and 50 above y.
  const unit = half / 100
  surface.drawImage(image, x - (WIDE / 2) * unit, y - GROUND * unit, WIDE * unit, HIGH * unit)
}
