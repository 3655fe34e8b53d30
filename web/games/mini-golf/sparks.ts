/*
 * Keeps the short-lived effects on the green: particles, rings, the ball's trail and the shake.
 * `burst`, `addShake` and `pushTrail` feed them, `step` ages them all by one step and drops what
 * has run out, and the draw methods only read them. Drawing more often than stepping therefore
 * doesn't speed anything up. For a player who wants calm, bursts and shaking are never started,
 * but the trail is still kept.
 */
import { isCalm } from '../kit/motion.ts'
import type { Surface } from '../kit/paint.ts'

/**
 * The longest life a particle can get (20 + 14), so that its opacity, life / LIFE, stays within 1.
 */
const LIFE = 34
const TRAIL_LIFE = 12
const TRAIL_LENGTH = 14
const TURN = 2 * Math.PI

interface Burst {
  colours: string[]
  count: number
  speed: number
  grav: number
  rings: string[]
}
/**
 * `satisfies` checks the entries but keeps their names, from which BurstName is made.
 */
export const BURSTS = {
  bounce: { colours: ['#ff6ab8', '#ec1380'], count: 5, speed: 1.8, grav: 0, rings: [] },
  bumper: { colours: ['#22d3ee', '#a5f3fc'], count: 8, speed: 2.4, grav: 0, rings: ['#22d3ee'] },
  sand: { colours: ['#f59e0b', '#d8b26b'], count: 7, speed: 1.1, grav: 0.06, rings: [] },
  water: { colours: ['#22d3ee', '#67e8f9'], count: 14, speed: 2.2, grav: 0.15, rings: ['#22d3ee'] },
  portal: { colours: ['#a78bfa', '#c4b5fd', '#ec1380'], count: 12, speed: 2.6, grav: 0, rings: ['#a78bfa'] },
  sink: {
    colours: ['#ffe680', '#ffc933', '#ec1380', '#34d399'],
    count: 26,
    speed: 3.2,
    grav: 0.05,
    rings: ['#34d399', '#ffc933'],
  },
} satisfies Record<string, Burst>
export type BurstName = keyof typeof BURSTS

interface Particle {
  x: number
  y: number
  vx: number
  vy: number
  grav: number
  life: number
  size: number
  colour: string
}
interface Ring {
  x: number
  y: number
  r: number
  life: number
  colour: string
}

/** Bursts on the green, the trail of the ball and how hard the green shakes, in course units and steps. */
export function sparks() {
  let particles: Particle[] = []
  let rings: Ring[] = []
  let trail: { x: number; y: number; life: number }[] = []
  let shake = 0

  return {
    burst(name: BurstName, x: number, y: number) {
      if (isCalm()) return
      const burst: Burst = BURSTS[name]
      for (let n = 0; n < burst.count; n++) {
        const angle = Math.random() * TURN
        const speed = burst.speed * (0.4 + 0.6 * Math.random())
        // Where gravity pulls, particles start with an extra 1 upwards, so that they rise before
        // they fall.
        particles.push({
          x,
          y,
          vx: Math.cos(angle) * speed,
          vy: Math.sin(angle) * speed - (burst.grav ? 1 : 0),
          grav: burst.grav,
          life: 20 + 14 * Math.random(),
          size: 1.5 + 2 * Math.random(),
          colour: burst.colours[n % burst.colours.length]!,
        })
      }
      // The first ring starts at radius 6 for 18 steps, the second at 0 for 22. At 1.6 a step,
      // both are gone at a radius of about 35.
      burst.rings.forEach((colour, n) => {
        // The second one follows the first.
        rings.push({ x, y, r: 6 - 6 * n, life: 18 + 4 * n, colour })
      })
    },
    addShake(amount: number) {
      // The stronger shake wins; they don't add up, so many hits at once can't throw the green
      // far. An amount of 4 moves it by at most 2 each way.
      if (!isCalm()) shake = Math.max(shake, amount)
    },
    pushTrail(x: number, y: number) {
      trail.push({ x, y, life: TRAIL_LIFE })
      // The oldest point goes first. With one point a step, TRAIL_LIFE ends them sooner; this
      // bounds the list when points come faster.
      if (trail.length > TRAIL_LENGTH) trail.shift()
    },
    clearTrail() {
      trail = []
    },
    /** Pixels that the green is off its place. */
    offset: (): [number, number] => [(Math.random() - 0.5) * shake, (Math.random() - 0.5) * shake],
    // Tells of the shake alone: particles, rings and the trail may still be moving.
    get isStill() {
      return !shake
    },
    step() {
      for (const part of particles) {
        part.life--
        part.x += part.vx
        part.y += part.vy
        part.vy += part.grav
        part.vx *= 0.96
        part.vy *= 0.96
      }
      particles = particles.filter(({ life }) => life > 0)
      for (const ring of rings) {
        ring.life--
        ring.r += 1.6
      }
      rings = rings.filter(({ life }) => life > 0)
      for (const point of trail) point.life--
      trail = trail.filter(({ life }) => life > 0)
      // Shrinking by a factor would never reach 0, and `isStill` would never be true; so it is cut
      // off below 0.2. A shake of 4 is over after 21 steps.
      shake = shake < 0.2 ? 0 : 0.86 * shake
    },
    drawTrail(surface: Surface, ballRadius: number) {
      surface.fillStyle = '#ffc933'
      for (const { x, y, life } of trail) {
        // Points fade and shrink together: with 6 of 12 steps left, opacity is 0.15 and the radius
        // 0.35 of the ball's.
        surface.globalAlpha = (0.3 * life) / TRAIL_LIFE
        surface.beginPath()
        surface.arc(x, y, (ballRadius * 0.7 * life) / TRAIL_LIFE, 0, TURN)
        surface.fill()
      }
      surface.globalAlpha = 1
    },
    draw(surface: Surface) {
      for (const { x, y, size, life, colour } of particles) {
        surface.globalAlpha = life / LIFE
        surface.fillStyle = colour
        surface.fillRect(x - size / 2, y - size / 2, size, size)
      }
      surface.lineWidth = 2
      for (const { x, y, r, life, colour } of rings) {
        // The second ring starts with a life of 22 and so keeps full opacity for its first steps.
        surface.globalAlpha = Math.min(1, life / 18)
        surface.strokeStyle = colour
        surface.beginPath()
        // A canvas throws on a negative radius.
        surface.arc(x, y, Math.max(0, r), 0, TURN)
        surface.stroke()
      }
      // The surface is shared with whatever is drawn next, which would otherwise come out faded.
      surface.globalAlpha = 1
    },
  }
}
export type Sparks = ReturnType<typeof sparks>
