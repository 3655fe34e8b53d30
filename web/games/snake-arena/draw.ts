/*
 * Paints one frame of the arena on a canvas that is cleared each time, so the garden layer below
 * shows through. `drawArena` turns camera and view into one transform, after which the helpers
 * work in world units. They paint from back to front: zone, flowers, orbs, other snakes, the own
 * snake, particles, texts. Orbs and snakes out of sight are skipped, and flowers and orbs are
 * copied from pictures cached by colour. A helper that changes the opacity sets it back to 1,
 * because the next one counts on that.
 */
import type { Point } from '../kit/effects.ts'
import { fade, picture, type Surface } from '../kit/paint.ts'
import { type Arena, type Food, WORLD, zoneOf } from './arena.ts'
import type { Camera } from './camera.ts'
import { drawSnake } from './draw-snake.ts'
import { drawFlower } from './garden.ts'
import { type Snake, snakeRadius } from './snake.ts'
import { FLOWER_SECONDS } from './sparks.ts'
import { drawTag } from './tags.ts'

/** The part of the page that shows the arena, from its top left corner. */
export interface View {
  width: number
  height: number
  /** Where the camera looks. */
  at: Point
}
/** World units that are in sight. */
interface Sight {
  left: number
  right: number
  top: number
  bottom: number
}

const TURN = 2 * Math.PI
const PINK = '#ec1380'

const sees = ({ left, right, top, bottom }: Sight, { x, y }: Point, beyond = 0) =>
  x > left - beyond && x < right + beyond && y > top - beyond && y < bottom + beyond

/** Everything that lives in the arena, above its ground. */
export function drawArena(surface: Surface, cam: Camera, view: View, arena: Arena) {
  const { width, height, at } = view
  const { zoom } = cam
  const shake = () => 5 * arena.shake * (2 * Math.random() - 1)
  surface.clearRect(0, 0, width, height)
  surface.save()
  // Read from the last call back: the camera's point goes to the origin, is scaled, and lands on
  // `at`. The shake is added in page pixels, so the zoom does not change it.
  surface.translate(at.x + shake(), at.y + shake())
  surface.scale(zoom, zoom)
  surface.translate(-cam.x, -cam.y)
  // The edges of the view in world units, with 40 to spare for what sticks out over them. With
  // `at.x` 200, a zoom of 0.8 and the camera at 1000, `left` is 1000 - 250 - 40 = 710.
  const sight = {
    left: cam.x - at.x / zoom - 40,
    right: cam.x + (width - at.x) / zoom + 40,
    top: cam.y - at.y / zoom - 40,
    bottom: cam.y + (height - at.y) / zoom + 40,
  }
  drawZone(surface, arena, sight)
  drawFlowers(surface, arena)
  drawFood(surface, arena, sight)
  for (const snake of arena.snakes) if (!snake.isHost) drawPlayer(surface, snake, sight, arena.now())
  // Last of the snakes, so that no other covers it. The start screen has no host.
  if (arena.host) drawPlayer(surface, arena.host, sight, arena.now())
  drawParticles(surface, arena)
  drawTexts(surface, arena)
  surface.restore()
}

function drawZone(surface: Surface, arena: Arena, { left, right, top, bottom }: Sight) {
  const { min, max } = zoneOf(arena)
  if (min > 1) {
    surface.fillStyle = fade(PINK, 0.07)
    // The side bars fill only the height between the upper and lower ones: overlapping corners
    // would be tinted twice.
    surface.fillRect(0, 0, WORLD, min)
    surface.fillRect(0, max, WORLD, WORLD - max)
    surface.fillRect(0, min, min, max - min)
    surface.fillRect(max, min, WORLD - max, max - min)
  }
  // Behind the start screen nothing ends at the border.
  const isFar = left > min && right < max && top > min && bottom < max
  if (isFar || arena.phase === 'lobby') return
  const danger = dangerOf(arena)
  surface.strokeStyle = fade(PINK, 0.12 + 0.18 * danger)
  surface.lineWidth = 14
  // Moved out by half its width, this band lies wholly outside the border.
  surface.strokeRect(min - 7, min - 7, max - min + 14, max - min + 14)
  const pulse = 0.15 * Math.sin(arena.now() / 300)
  // At the border the pulse peaks at 0.55 + 0.15 + 0.3 = 1. Outside it the danger passes 1, hence
  // the cap.
  surface.strokeStyle = fade(PINK, Math.min(1, 0.55 + pulse + 0.3 * danger))
  surface.lineWidth = 4
  surface.strokeRect(min, min, max - min, max - min)
}

/** 1 at the border of the zone, 0 from 240 units on. */
function dangerOf(arena: Arena): number {
  if (!arena.host?.alive) return 0
  const { min, max } = zoneOf(arena)
  const { x, y } = arena.host.head
  // The nearest side counts: 60 units from it give 1 - 60 / 240 = 0.75. Outside the zone the
  // smallest distance is negative, so the result exceeds 1.
  return Math.max(0, 1 - Math.min(x - min, max - x, y - min, max - y) / 240)
}

const blossoms = new Map<string, HTMLCanvasElement>()
const blossom = (color: string) =>
  blossoms.get(color) ??
  blossoms
    .set(
      color,
      picture(40, 40, surface => drawFlower(surface, 20, 20, 16, color)),
    )
    .get(color)!

function drawFlowers(surface: Surface, { flowers }: Arena) {
  for (const { x, y, color, size, life } of flowers) {
    // Fully open from 0.4 below FLOWER_SECONDS until `life` falls under 1; at a `life` of 0.5 the
    // flower is half open.
    const open = Math.min(1, (FLOWER_SECONDS - life) / 0.4, life)
    // The picture is 40 wide for a flower of size 16, so half of it is 20 / 16 = 1.25 sizes.
    const reach = 1.25 * size * open
    surface.globalAlpha = 0.9 * open
    surface.drawImage(blossom(color), x - reach, y - reach, 2 * reach, 2 * reach)
  }
  surface.globalAlpha = 1
}

const orbs = new Map<string, HTMLCanvasElement>()
/** An orb of radius 10 with its halo. */
function orbPicture(color: string, halo: number) {
  const key = color + halo
  let made = orbs.get(key)
  if (!made) {
    const middle = 10 + halo
    made = picture(2 * middle, 2 * middle, surface => {
      const disc = (x: number, r: number, colour: string) => {
        surface.fillStyle = colour
        surface.beginPath()
        // `x` serves as both coordinates, which puts the small highlight up and to the left of the
        // middle.
        surface.arc(x, x, r, 0, TURN)
        surface.fill()
      }
      disc(middle, middle, fade(color, 0.22))
      disc(middle, 10, color)
      disc(middle - 3, 2.8, 'rgba(255, 255, 255, 0.75)')
    })
    orbs.set(key, made)
  }
  return made
}
function drawOrb(surface: Surface, { x, y, r, color, phase }: Food, now: number) {
  const pulse = r * (1 + 0.16 * Math.sin(now / 320 + phase))
  // The halo is 5 units wide.
  const halo = r > 7 ? 6 : 10
  // Scales the picture so that the orb in it, without the halo, gets the radius `pulse`: 5 with a
  // halo of 10 gives a reach of 10.
  const reach = pulse * (1 + halo / 10)
  surface.drawImage(orbPicture(color, halo), x - reach, y - reach, 2 * reach, 2 * reach)
}
function drawFood(surface: Surface, arena: Arena, sight: Sight) {
  const now = arena.now()
  for (const item of arena.food) if (sees(sight, item)) drawOrb(surface, item, now)
}

function drawPlayer(surface: Surface, snake: Snake, sight: Sight, now: number) {
  const { alive, isPeer, isHost, head, segments, colorA, invulnerableUntil, boosting } = snake
  if (!alive) {
    if (isPeer) return
    surface.fillStyle = fade(colorA, 0.35)
    surface.beginPath()
    surface.arc(head.x, head.y, 6, 0, TURN)
    return surface.fill()
  }
  // A long body can cross the screen while both its ends are far away.
  const isSeen = (part: Point) => sees(sight, part, 30)
  const first = segments.findIndex(isSeen)
  if (first < 0) return
  const shown: [number, number] = [first, segments.findLastIndex(isSeen)]
  const left = invulnerableUntil - now
  // Blinks in steps of 150 ms while invulnerable: 200 ms before the end it is dim, and the last
  // step is at full strength.
  surface.globalAlpha = left > 0 && Math.floor(left / 150) % 2 ? 0.45 : 1
  const r = snakeRadius(snake)
  drawSnake(surface, snake, { r, own: isHost, boosting, shown })
  if (!isHost) drawTag(surface, snake, r)
  surface.globalAlpha = 1
}

function drawParticles(surface: Surface, { particles }: Arena) {
  for (const { x, y, r, color, life, maxLife } of particles) {
    const share = life / maxLife
    surface.globalAlpha = share
    surface.fillStyle = color
    surface.beginPath()
    surface.arc(x, y, r * share + 0.5, 0, TURN)
    surface.fill()
  }
  surface.globalAlpha = 1
}

function drawTexts(surface: Surface, { texts }: Arena) {
  surface.textAlign = 'center'
  surface.lineJoin = 'round'
  surface.strokeStyle = 'rgba(10, 4, 16, 0.85)'
  for (const { x, y, txt, size, color, life, maxLife } of texts) {
    surface.globalAlpha = life / maxLife
    surface.font = `800 ${size}px "Plus Jakarta Sans Variable", sans-serif`
    surface.lineWidth = 2 + size / 15
    surface.strokeText(txt, x, y)
    surface.fillStyle = color
    surface.fillText(txt, x, y)
  }
  surface.globalAlpha = 1
}
