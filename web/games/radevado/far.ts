/*
 * Paints what lies behind and below the pipes: stars, clouds, a skyline and the ground.
 * `cloudPictures` draws the clouds once for a window's size, and `drawFar` only stamps them, so
 * its caller makes them first and anew after a resize. Clouds and stars move by the clock, skyline
 * and ground by `at`, and no state is kept between frames.
 */
import { gradient, mix, picture, type Surface } from '../kit/paint.ts'
import { GROUND_H } from './course.ts'
import { clouds, SKYLINE, stars, towers } from './decor.ts'
import type { Sky } from './sky.ts'

/** The part of the course that the screen shows; `at` is how far along it is. */
export interface View {
  width: number
  height: number
  at: number
}

/** A heap of cotton with a flat foot. */
function drawCloud(surface: Surface, width: number, height: number) {
  // The scale and the clip are not undone, so the surface has to be this cloud's own picture.
  surface.scale(width / 240, height / 110)
  surface.fillStyle = gradient(
    surface,
    [0, 8, 0, 96],
    [0, 'rgba(255, 255, 255, 0.95)'],
    [1, 'rgba(255, 255, 255, 0.35)'],
  )
  surface.beginPath()
  // The heap reaches down to 114; the cut at 92 gives it the flat foot.
  surface.rect(0, 0, 240, 92)
  surface.clip()
  surface.beginPath()
  surface.ellipse(104, 84, 98, 30, 0, 0, 2 * Math.PI)
  for (const [x, y, radius] of [
    [70, 66, 30],
    [116, 50, 42],
    [160, 64, 32],
    [192, 80, 22],
  ] as const) {
    // Without this move a line would join each puff to the one before. All share one fill, so that
    // overlaps of the translucent white don't turn denser.
    surface.moveTo(x + radius, y)
    surface.arc(x, y, radius, 0, 2 * Math.PI)
  }
  surface.fill()
}

const star = picture(8, 8, surface => {
  surface.fillStyle = '#fff'
  surface.arc(4, 4, 4, 0, 2 * Math.PI)
  surface.fill()
})

/** Clouds as wide as this window has them. */
export function cloudPictures(width: number, height: number, scale: number) {
  // On a desk they would cover the sky.
  const room = Math.min(width, height)
  return clouds.map(cloud => {
    // 1.2 to 0.55 is the same ratio as 240 to 110, so the puffs stay round.
    const [wide, high] = [1.2 * cloud.width * room, 0.55 * cloud.width * room]
    const made = picture(wide, high, surface => drawCloud(surface, wide, high), scale)
    return { ...cloud, wide, high, picture: made }
  })
}

/** Stars and clouds, then the skyline, which moves at a third of the flight's pace. */
export function drawFar(
  surface: Surface,
  { width, height, at }: View,
  sky: Sky,
  clouds: ReturnType<typeof cloudPictures>,
  now: number,
) {
  if (sky.night > 0.05) {
    for (const { x, y, radius, twinkle } of stars) {
      surface.globalAlpha = sky.night * (0.4 + 0.6 * Math.abs(Math.sin(now / 900 + twinkle)))
      surface.drawImage(star, x * width - radius, y * height - radius, 2 * radius, 2 * radius)
    }
  }
  if (sky.night < 0.95) {
    surface.globalAlpha = (1 - sky.night) * 0.8
    for (const { x, y, speed, wide, high, picture } of clouds) {
      const across = x - (now / 1000) * speed
      // Clouds drift left, so `across` sinks below zero; this wraps it into -0.1 to 1.1. From -0.3
      // it makes -0.3 + 1.2 - 0.1 = 0.8.
      const middle = across - 1.2 * Math.floor(across / 1.2) - 0.1
      surface.drawImage(picture, middle * width - wide / 2, y * height - high / 2, wide, high)
    }
  }
  surface.globalAlpha = 1
  drawSkyline(surface, { width, height, at: 0.3 * at }, sky)
}

/** Towers of the game's own pipes. */
function drawSkyline(surface: Surface, { width, height, at }: View, sky: Sky) {
  const ground = (1 - GROUND_H) * height
  const rim = 0.006 * height
  const tone = (share: number) => mix(sky.colours[2], '#120511', share)
  const [body, cap, shine] = [tone(0.3), tone(0.4), tone(0.2)]
  for (const tower of towers) {
    const [wide, high] = [tower.width * height, tower.height * height]
    const top = ground - high
    // Wide windows see the same skyline twice.
    for (let x = (tower.x - (at % SKYLINE)) * height; x < width + rim; x += SKYLINE * height) {
      // With `at` 5 the skyline has moved by 5 % 2.4 = 0.2 heights: a tower at 0.05 that is 0.1
      // wide ends at -0.05 and is skipped, and its repeat comes at 2.25.
      if (x + wide + rim < 0) continue
      surface.fillStyle = body
      // The extra pixel closes the seam to the next tower where widths are fractions.
      surface.fillRect(x, top, wide + 1, high)
      surface.fillStyle = shine
      surface.fillRect(x + 0.14 * wide, top, 0.1 * wide, high)
      surface.fillStyle = cap
      surface.fillRect(x - rim, top, wide + 2 * rim, 0.014 * height)
    }
  }
}

export function drawGround(surface: Surface, { width, height, at }: View) {
  const top = (1 - GROUND_H) * height
  surface.fillStyle = '#2a0a33'
  surface.fillRect(0, top, width, height - top + 8)
  surface.fillStyle = 'rgba(236, 19, 128, 0.35)'
  surface.fillRect(0, top, width, 3)
  surface.fillStyle = 'rgba(255, 255, 255, 0.05)'
  const gap = 0.12 * height
  // Starts at or just left of the edge: `at` 0.5 at height 800 gives 400 % 96 = 16, so the first
  // dash is at -16.
  for (let x = -((at * height) % gap); x < width; x += gap) surface.fillRect(x, top + 8, 0.06 * height, 4)
}
