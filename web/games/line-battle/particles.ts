/*
 * Keeps one list of sparks for the whole page: a burst adds them along full rows, each step moves
 * and ages them, and drawing fades them by the life they have left. Positions are in unenlarged
 * board pixels until they are drawn.
 */
import { COLS } from './board.ts'
import { CELL } from './sizes.ts'

const MAX_PARTICLES = 96
const PER_ROW = 8
const PARTICLE_COLOR = '#ec1380'

/** Sparks that fly off full rows: pixels, pixels a second, and what is left of their life. */
let particles: { x: number; y: number; vx: number; vy: number; life: number }[] = []

const between = (low: number, high: number) => low + Math.random() * (high - low)

export function clearParticles() {
  particles = []
}

export const particlesFly = () => particles.length > 0

export function burstParticles(rows: number[]) {
  // The limit counts sparks still flying too; four rows add 32 when there is room.
  for (const row of rows)
    for (let n = 0; n < PER_ROW && particles.length < MAX_PARTICLES; n++)
      particles.push({
        x: between(0, COLS * CELL),
        y: (row + 0.5) * CELL,
        vx: between(-70, 70),
        vy: between(-130, -40),
        life: 1,
      })
}

export function stepParticles(ms: number) {
  if (!particles.length) return
  const s = ms / 1000
  for (const one of particles) {
    one.x += one.vx * s
    one.y += one.vy * s
    one.vy += 320 * s
    // A spark lives 1 / 2.2 seconds, about 455 ms.
    one.life -= 2.2 * s
  }
  // A canvas ignores a negative alpha, so spent sparks must go before the next drawing.
  particles = particles.filter(({ life }) => life > 0)
}

/** `factor` is how much larger than drawn the board stands. */
export function drawParticles(surface: CanvasRenderingContext2D, factor = 1) {
  surface.fillStyle = PARTICLE_COLOR
  for (const { x, y, life } of particles) {
    surface.globalAlpha = life
    surface.fillRect((x - 2) * factor, (y - 2) * factor, 4 * factor, 4 * factor)
  }
  surface.globalAlpha = 1
}
