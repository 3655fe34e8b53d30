/*
 * Paints the whole square arena, shrunk by one fixed scale, onto a canvas 92 units wide: the
 * closing zone, a frame for what the camera sees and a dot for each living snake. A counter shared
 * by all calls lets four of five pass without drawing, and the last picture stays on the canvas
 * meanwhile.
 */
import { sizeCanvas } from '../kit/canvas.ts'
import { byId } from '../kit/dom.ts'
import { type Arena, WORLD, zoneOf } from './arena.ts'
import type { Camera } from './camera.ts'
import type { View } from './draw.ts'

const SIZE = 92
const SCALE = SIZE / WORLD
const canvas = byId<HTMLCanvasElement>('minimap')
sizeCanvas(canvas, SIZE, SIZE, Math.min(2, devicePixelRatio || 1))
const surface = canvas.getContext('2d')!
let calls = 0

/** The whole arena, drawn at every fifth call. */
export function drawMinimap(arena: Arena, cam: Camera, { width, height }: View) {
  if (calls++ % 5) return
  surface.clearRect(0, 0, SIZE, SIZE)
  const { min, max } = zoneOf(arena)
  if (min > 1) {
    surface.strokeStyle = '#ec1380'
    surface.strokeRect(min * SCALE, min * SCALE, (max - min) * SCALE, (max - min) * SCALE)
  }
  surface.strokeStyle = 'rgba(255, 255, 255, 0.35)'
  const [w, h] = [(width / cam.zoom) * SCALE, (height / cam.zoom) * SCALE]
  surface.strokeRect(cam.x * SCALE - w / 2, cam.y * SCALE - h / 2, w, h)
  // Backwards through a copy, so that the first in the list end up on top and the arena keeps its
  // order.
  for (const { alive, isHost, head, colorA } of [...arena.snakes].reverse()) {
    if (!alive) continue
    surface.fillStyle = isHost ? '#facc15' : colorA
    surface.beginPath()
    surface.arc(head.x * SCALE, head.y * SCALE, isHost ? 3 : 2.2, 0, 2 * Math.PI)
    surface.fill()
  }
}
