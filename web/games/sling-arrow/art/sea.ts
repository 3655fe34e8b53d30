/*
 * Paints creatures of the water from paths in the 100-unit frame of `figure`. Their movements are
 * sines of the target's clock `t`, so no pose is carried from one frame to the next. What lasts
 * are the shades that `dyed` keeps for each pair of colours. Tails, tentacles and legs go on
 * before the body, which then covers their joints.
 */
import type { Surface } from '../../kit/paint.ts'
import type { Target } from '../targets.ts'
import { ball, disc, eye, figure, fill, line, oval, part, slope, type Tone } from './pen.ts'

/** Shades that follow from colours which the caller chooses; made once for each pair. */
function dyed<T>(make: (body: string, fin: string) => T) {
  // The two colours joined are the key: '#e04878' and '#900030' share the entry '#e04878#900030'.
  // `make` runs only for a new pair. Call this once at module level, since a call inside a drawing
  // function would start with an empty map in every frame.
  const made = new Map<string, T>()
  return (body: string, fin: string) => {
    const key = body + fin
    if (!made.has(key)) made.set(key, make(body, fin))
    return made.get(key)!
  }
}

const fishSkin = dyed((body, fin) => ball(16, -18, 104, [0, '#ffffff'], [0.28, body], [0.75, body], [1, fin]))

export function drawFish(surface: Surface, target: Target, body: string, fin: string, belly: string) {
  const beat = 5 * target.t
  const wave = 0.45 * Math.sin(beat)
  figure(surface, target, () => {
    // This rear lobe swings 0.6 times as far as the tail painted over it, 0.27 against 0.45
    // radians at most, so the two slide across each other.
    part(surface, -62, 0, 0.6 * wave, () =>
      fill(surface, 'M0 0C-24-10-44-26-64-30C-54-14-50-4-50 0C-50 4-54 14-64 30C-44 26-24 10 0 0Z', fin),
    )
    part(surface, -58, 0, wave, () =>
      fill(
        surface,
        'M6-8C-18-14-34-44-62-52C-54-28-40-12-34 0C-40 12-54 28-62 52C-34 44-18 14 6 8Z',
        body,
        fin,
      ),
    )
    fill(
      surface,
      'M94 0C72-40 30-54-8-48C-42-42-62-20-72 0C-62 20-42 42-8 48C30 54 72 40 94 0Z',
      fishSkin(body, fin),
      fin,
    )
    fill(surface, 'M78 18C50 30 0 34-54 14C-40 36-20 44 4 46C36 46 62 36 78 18Z', belly)
    // Same beat as the tail, but 0.8 radians ahead; the fin below runs 2 ahead. Without these
    // offsets all fins would turn back at the same moment.
    part(surface, 2, -44, 0.18 * Math.sin(beat + 0.8), () =>
      fill(surface, 'M28 4C18-18 0-30-26-26C-22-14-24-4-26 6Z', fin),
    )
    part(surface, 24, 12, 0.4 * Math.sin(beat) - 0.15, () =>
      fill(surface, 'M0-6C-14 4-34 18-44 14C-42 0-24-14 0-6Z', fin),
    )
    part(surface, 0, 42, 0.12 * Math.sin(beat + 2), () =>
      fill(surface, 'M14 0C4 14-14 22-28 18C-24 8-20 2-16-4Z', fin),
    )
    line(
      surface,
      'M8-18a18 18 0 0 1 0 30M-14-20a18 18 0 0 1 0 32M-36-16a16 16 0 0 1 0 28M-54-8a10 10 0 0 1 0 16',
      'rgba(255, 255, 255, 0.32)',
      4,
    )
    disc(surface, 60, -12, 13, '#fff')
    eye(surface, 62, -12, 9.5)
    line(surface, 'M90 8C84 14 78 16 72 14', fin, 4)
  })
}

export interface Colours {
  body: string
  fin: string
}

/**
 * `fin` has to be a six-digit hex colour: '#900030' with 00 added is the same colour at no
 * opacity. Three digits would grow to five, which is no colour, and `addColorStop` throws on that.
 */
const octopusSkin = dyed((body, fin) => ({
  mantle: ball(-12, -34, 76, [0, '#ff9cc0'], [0.45, body], [1, fin]),
  arm: slope(0, 24, 0, 108, [0, body], [0.6, fin], [1, `${fin}00`]),
}))

export function drawOctopus(surface: Surface, target: Target, { body, fin }: Colours) {
  const { t } = target
  const skin = octopusSkin(body, fin)
  const open = 0.8 + 0.2 * Math.sin(1.5 * t)
  // An arm hangs straight down in its own frame and is then turned: arm 0 rests at 22.5 degrees,
  // arm 1 at 67.5, and so on round the circle. A canvas gradient follows the transform in force at
  // the fill, so one shade makes each arm fade towards its own tip.
  const tentacle = (k: number) =>
    part(surface, 0, 4, k * (Math.PI / 4) + Math.PI / 8 + 0.4 * Math.sin(3 * t + 0.8 * k), () => {
      fill(surface, 'M-15 14C-18 46-2 66-12 108C8 92 22 60 15 14Z', skin.arm)
      for (const [x, y, r] of [
        [0, 42, 5],
        [4, 57, 4.2],
        [5, 71, 3.4],
      ] as const)
        disc(surface, x, y, r, 'rgba(255, 214, 228, 0.85)')
    })
  figure(
    surface,
    target,
    () => {
      for (let k = 0; k < 8; k++) tentacle(k)
      fill(
        surface,
        'M0-62C36-62 54-36 50-8C48 22 28 36 0 36C-28 36-48 22-50-8C-54-36-36-62 0-62Z',
        skin.mantle,
        fin,
      )
      fill(surface, 'M-24-54C-18-70 18-70 24-54C10-48-10-48-24-54Z', fin)
      for (const x of [-19, 19]) {
        disc(surface, x, -8, 17, '#fff')
        oval(surface, x, -6, 9, 11 * open, '#16101c')
        disc(surface, x + 3, -11, 3.4, '#fff')
      }
      line(surface, 'M-9 18C-4 23 4 23 9 18', fin, 5)
    },
    { bothWays: true },
  )
}

const PINCER = 'M3 4C-22 8-34-16-26-32C-18-46 2-48 10-38C-2-34-6-24 3-10Z'
const claws = dyed((body, fin) => ball(-14, -26, 40, [0, '#ffa880'], [0.6, body], [1, fin]))
const shell = dyed((body, fin) => ball(-14, -20, 84, [0, '#ffb98a'], [0.5, body], [1, fin]))

export function drawCrab(surface: Surface, target: Target, { body, fin }: Colours) {
  const { t } = target
  const tone: Tone = shell(body, fin)
  const pincer = claws(body, fin)
  const snap = Math.abs(Math.sin(4 * t))
  /** Both sides are alike; `side` is 1 or −1. */
  const mirrored = (side: number, draw: () => void) => {
    surface.save()
    surface.scale(side, 1)
    draw()
    surface.restore()
  }
  const claw = () => {
    // The broad line in `fin` shows 3 units wide on both sides of the narrower one in `body`,
    // which gives the arm its contour.
    line(surface, 'M54-2C74-8 82-20 82-34', fin, 15)
    line(surface, 'M54-2C74-8 82-20 82-34', body, 9)
    // Each claw is two discs; a wedge of them is missing where they meet.
    part(surface, 84, -38, -0.4 * snap, () => fill(surface, PINCER, pincer, fin))
    // The same outline, flipped and at 0.82 of the size, turns the opposite way. At `snap` 1 the
    // halves have turned 0.8 radians apart; at 0 neither is turned.
    part(surface, 84, -38, 0.4 * snap, () => {
      surface.scale(-0.82, 0.82)
      fill(surface, PINCER, pincer, fin)
    })
  }
  figure(
    surface,
    target,
    () => {
      for (const side of [1, -1])
        mirrored(side, () => {
          // The phases are 0 and 1.8 on the right, 0.9 and 2.7 on the left, so the legs do not
          // step as mirror images although `mirrored` draws them.
          for (let n = 0; n < 2; n++)
            part(
              surface,
              44 - 14 * n,
              22 + 8 * n,
              0.22 * Math.sin(5 * t + 0.9 * (2 * n + (side < 0 ? 1 : 0))) * (n ? -1 : 1),
              () => line(surface, 'M0 0C18 4 32 14 36 34L32 44', fin, 10),
            )
        })
      fill(surface, 'M0-34C44-36 76-16 74 8C70 34 36 44 0 44C-36 44-70 34-74 8C-76-16-44-36 0-34Z', tone, fin)
      line(
        surface,
        'M-44-8C-18-20 18-20 44-8M-50 10C-20-2 20-2 50 10M-34 28C-14 20 14 20 34 28',
        'rgba(255, 236, 214, 0.28)',
        5,
      )
      for (const side of [1, -1]) mirrored(side, claw)
      for (const side of [1, -1])
        mirrored(side, () => {
          // Being mirrored, the sway takes both eyes outwards together. The stalk's end stays at
          // 18, and an eye with a radius of 12 still covers it when 4 aside.
          const sway = 4 * Math.sin(2 * t)
          line(surface, `M16-30L18-52`, fin, 7)
          disc(surface, 18 + sway, -58, 12, '#fff')
          disc(surface, 18 + sway, -58, 6.5, '#16101c')
        })
      line(surface, 'M-12 14C-6 20 6 20 12 14', fin, 5)
    },
    { bothWays: true },
  )
}
