/*
 * Draws six land targets, five animals and a running person, each in a callback handed to figure.
 * Limbs are small closures or shared paths, drawn with a turn about a joint, and the far ones
 * mostly come first in a darker tone so that the body and near limbs cover them. Every pose is
 * worked out anew from target.t, and for the rabbit's ears from target.r too, so no state is kept
 * between calls. The hopping and swaying animals also give figure a lift.
 */
import type { Surface } from '../../kit/paint.ts'
import type { Target } from '../targets.ts'
import { ball, disc, eye, figure, fill, line, oval, part, slope } from './pen.ts'

const roo = ball(0, -10, 92, [0, '#e8b27a'], [0.6, '#c07f48'], [1, '#8a5329'])

/**
 * The legs swing against each other, up to 0.35 and 0.25, and the lift uses the same sine. It is
 * therefore 0 as the legs pass their rest and reaches -15 when they are spread widest, twice in
 * each swing.
 */
export function drawKangaroo(surface: Surface, target: Target) {
  const { t } = target
  const dark = '#5c3518'
  const s = 0.5 * Math.sin(4 * t)
  const leg =
    'M-10-10C6-26 30-16 30 6C30 20 18 26 10 34L42 40C48 42 48 50 42 50H-8C-16 44-8 32-2 24C-14 16-20 2-10-10Z'
  figure(
    surface,
    target,
    () => {
      fill(surface, 'M-26 14C-58 14-76 40-112 46C-120 48-120 56-112 58C-78 62-50 50-22 42Z', roo, dark)
      part(surface, 0, 26, 0.7 * s, () => fill(surface, leg, '#9a6032', dark))
      part(surface, -6, 28, -0.5 * s, () => fill(surface, leg, roo, dark))
      fill(
        surface,
        'M-32 34C-42-4-16-44 18-54C40-58 48-38 42-14C38 16 28 48 0 52C-18 54-28 48-32 34Z',
        roo,
        dark,
      )
      fill(surface, 'M34-18C38 10 26 42 4 46C-4 30 8-2 34-18Z', '#f6dcb4')
      line(surface, 'M6 18C14 26 24 24 30 14', '#b98a56', 4)
      part(surface, 30, -22, 0.4 * Math.sin(4 * t + 1) - 0.3, () =>
        fill(surface, 'M-7-4C8-8 16 4 26 14C36 16 38 24 30 28C14 26-2 16-7-4Z', roo, dark),
      )
      // The neck has no contour and comes after the body, so it wipes out the body's outline where
      // the two join. The head then covers its upper end.
      fill(surface, 'M12-44C18-60 24-72 32-80L56-62C50-48 44-38 38-30Z', roo)
      part(surface, 34, -92, -0.2 + 0.08 * Math.sin(2 * t), () =>
        fill(surface, 'M-8 6C-20-16-16-40-4-48C8-36 10-12 6 6Z', '#9a6032', dark),
      )
      part(surface, 44, -92, 0.15 + 0.06 * Math.sin(2 * t + 1), () => {
        fill(surface, 'M-8 6C-16-16-12-40 2-48C12-34 12-12 8 6Z', roo, dark)
        fill(surface, 'M-3 0C-8-14-6-30 2-38C7-26 7-10 4 0Z', '#f0b8a0')
      })
      fill(
        surface,
        'M22-74C20-94 38-102 54-96C70-90 88-80 90-68C90-58 78-54 62-56C42-54 26-58 22-74Z',
        roo,
        dark,
      )
      eye(surface, 52, -80, 7)
      oval(surface, 86, -72, 7, 6, '#3a2418')
      line(surface, 'M84-62C78-58 72-58 66-60', dark, 3)
    },
    { lift: -15 * Math.abs(Math.sin(4 * t)) },
  )
}

const fur = ball(-6, -14, 78, [0, '#ffffff'], [0.62, '#f3eeea'], [1, '#c6bab4'])

export function drawRabbit(surface: Surface, target: Target) {
  const { t, r } = target
  const dark = '#84746e'
  const hop = Math.abs(Math.sin(5 * t))
  const swing = Math.sin(5 * t)
  const wag = 0.08 * Math.sin(3 * t)
  // Tilts both ears further as the hop rises, and more for a larger target: with r 20 it goes from
  // 0 on the ground to -0.04 * 0.2 * 20 = -0.16 at the top.
  const back = -0.04 * 0.2 * r * hop
  const leg = 'M-16-8C2-22 24-10 22 10C20 20 12 24 6 26L30 28C38 32 36 40 28 40H-10C-22 34-26 8-16-8Z'
  const ear = (turn: number, x: number) =>
    part(surface, x, -50, turn + back, () => {
      fill(surface, 'M-11 6C-20-26-14-62 0-72C14-62 20-26 11 6Z', fur, dark)
      fill(surface, 'M-5 0C-10-24-7-48 0-56C7-48 10-24 5 0Z', '#ffb3c4')
    })
  figure(
    surface,
    target,
    () => {
      disc(surface, -66, 12, 19, '#fff')
      fill(surface, 'M-64 16C-62-22-26-40 8-32C38-26 52 0 42 24C30 48-56 52-64 16Z', fur, dark)
      oval(surface, 2, 26, 38, 15, '#fff')
      part(surface, -30, 24, -0.28 * swing, () => fill(surface, leg, '#ddd3ce', dark))
      part(surface, -38, 24, 0.4 * swing, () => fill(surface, leg, fur, dark))
      part(surface, 26, 24, 0.25 * Math.sin(5 * t + 1) + 0.3, () =>
        fill(surface, 'M-9-8C2-14 12-8 14 4L22 22C24 30 12 34 4 28Z', fur, dark),
      )
      disc(surface, 44, -22, 33, fur)
      // Only the right half of the head gets an outline, from its top at y -55 to its bottom at
      // 11. A full circle would draw a line across the shoulder.
      line(surface, 'M44-55A33 33 0 0 1 44 11', dark, 5)
      // The wag is taken from one ear and added to the other, so the angle between them runs from
      // 0.14 to 0.46 and they don't cross.
      ear(-0.28 - wag, 34)
      ear(0.02 + wag, 48)
      eye(surface, 56, -28, 8)
      disc(surface, 50, -12, 8, 'rgba(255, 150, 176, 0.45)')
      oval(surface, 76, -18, 6, 5, '#ff7f9c')
      line(surface, 'M74-12C72-6 66-4 62-6', dark, 3)
    },
    { lift: -20 * hop },
  )
}

const SCALY = ['rgba(122, 240, 110, 0.22)', '#1d6b2a', '#46b43c'] as const

export function drawSnake(surface: Surface, target: Target) {
  const { t } = target
  // Gives a point on the spine, from the tail at n 0 to the neck at n 12. One and a half waves fit
  // along it, their height shrinking from 26 to 15.6, and the growing 4 * t sends them from head
  // to tail.
  const at = (n: number) => {
    const share = n / 12
    return [-104 + 158 * share, 26 * (1 - 0.4 * share) * Math.sin(3 * Math.PI * share + 4 * t)] as const
  }
  figure(surface, target, () => {
    surface.beginPath()
    surface.moveTo(...at(0))
    // The points steer the curve and the midpoints between them join its pieces. Each midpoint
    // lies on the line between two steering points, so the pieces meet without a corner.
    for (let n = 1; n < 12; n++) {
      const [[x, y], [nextX, nextY]] = [at(n), at(n + 1)]
      surface.quadraticCurveTo(x, y, (x + nextX) / 2, (y + nextY) / 2)
    }
    surface.lineTo(...at(12))
    SCALY.forEach((colour, n) => {
      surface.strokeStyle = colour
      // Widths pair with SCALY by index, so both lists need the same length. The one path is
      // stroked three times, wide to narrow: 34 under 26 leaves a dark rim of 4 on each side, and
      // 50 under 34 a glow of 8.
      surface.lineWidth = [50, 34, 26][n]!
      surface.stroke()
    })
    for (let n = 1; n < 12; n++) {
      const [x, y] = at(n)
      part(surface, x, y, 0, () => line(surface, 'M-6-10A12 12 0 0 1-6 10', 'rgba(20, 84, 30, 0.5)', 4))
    }
    // The head rides at the height of the last spine point. That point's x is 54, well inside the
    // head, so the neck's end stays hidden.
    part(surface, 62, at(12)[1], 0, () => {
      if (Math.sin(8 * t) > 0.3) line(surface, 'M24 2H46L58-6M46 2L58 9', '#f02846', 5)
      fill(surface, 'M-26 0C-24-22 0-26 18-18C34-10 36 10 18 18C0 26-24 22-26 0Z', '#52c646', '#1d6b2a')
      disc(surface, 8, -8, 8.5, '#ffd829')
      oval(surface, 9, -8, 3, 7, '#1c1420')
      line(surface, 'M30 6C24 10 18 12 12 11', '#1d6b2a', 3.5)
    })
  })
}

const amber = ball(-4, -10, 70, [0, '#ffd27a'], [0.55, '#e0932c'], [1, '#9a5712'])

export function drawScorpion(surface: Surface, target: Target) {
  const { t } = target
  const dark = '#6e3c0a'
  // The sting moves by the full sway and the last joint by half, so the tail bends toward its end
  // instead of sliding as a whole.
  const tip = 15 * Math.sin(3 * t)
  const snap = 0.25 * Math.abs(Math.sin(3 * t))
  const claw = (y: number, turn: number, tone: string) =>
    part(surface, 76, y, turn, () => {
      part(surface, 0, 0, -snap, () => fill(surface, 'M-12-2C-8-24 22-32 44-16C30-14 18-8 10 2Z', tone, dark))
      part(surface, 0, 0, snap, () => fill(surface, 'M-12-2C-2 18 24 20 40 4C28 4 18 0 10-6Z', tone, dark))
    })
  figure(surface, target, () => {
    // The tail, joint by joint, over the back.
    const joints = [
      [-48, 2, 17],
      [-72, -10, 16],
      [-86, -34, 15],
      [-82, -60, 14],
      [-60 + tip / 2, -80, 14],
    ] as const
    surface.beginPath()
    // After beginPath the first lineTo only sets the starting point, so no moveTo is needed.
    for (const [x, y] of joints) surface.lineTo(x, y)
    surface.strokeStyle = dark
    surface.lineWidth = 22
    surface.stroke()
    // Moving the origin to each joint gives every disc its own amber shading. The cord beneath
    // reaches 11 to each side and the discs 14 to 17, so its dark shows only in the notches
    // between them.
    for (const [x, y, r] of joints) part(surface, x, y, 0, () => disc(surface, 0, 0, r, amber))
    part(surface, -40 + tip, -84, 0, () =>
      fill(surface, 'M-16-10C-4-20 10-12 10 2C10 14 16 20 24 24C8 28-8 22-14 8Z', '#e8283c', '#8c0f20'),
    )
    // Adding Math.PI makes the far leg of a pair swing against the near one, and 0.8 * n passes
    // the step along the row. The body comes later and hides the hips.
    for (let n = 0; n < 4; n++)
      for (const [far, colour] of [
        [1, '#8a4d10'],
        [0, '#b8701c'],
      ] as const)
        part(surface, 26 - 20 * n, 12, 0.3 * Math.sin(5 * t + 0.8 * n + Math.PI * far), () =>
          line(surface, 'M0 0L-10 22L-18 44', colour, 7),
        )
    fill(
      surface,
      'M-58 2C-50-24-14-32 22-28C50-24 60-10 58 4C54 24 20 28-12 26C-40 24-58 18-58 2Z',
      amber,
      dark,
    )
    line(
      surface,
      'M-34-18C-28-4-28 8-34 20M-14-24C-8-8-8 8-14 24M8-26C14-10 14 8 8 24',
      'rgba(110, 60, 10, 0.4)',
      4,
    )
    // The arms end at (74, -40) and (76, 12), close to the claw joints at (76, -42) and (76, 10),
    // so the two must be moved together.
    line(surface, 'M44-14C52-32 62-40 74-40M46 8C56 20 66 18 76 12', dark, 10)
    claw(-42, -0.3, '#c47c22')
    claw(10, 0.1, '#efa93c')
    eye(surface, 44, -9, 6.5, '#ffe14d')
  })
}

const sand = slope(0, -70, 0, 40, [0, '#f2cd8d'], [0.6, '#d9a45c'], [1, '#b57c3a'])

export function drawCamel(surface: Surface, target: Target) {
  const { t } = target
  const dark = '#7a4f22'
  // Both legs of one side take the same sign, so the near pair swings one way while the far pair
  // swings the other.
  const step = 0.35 * Math.sin(3 * t)
  const leg = (x: number, turn: number, tone: string) =>
    part(surface, x, 20, turn, () => fill(surface, 'M-9-10H9L7 34L8 62H-10L-7 34Z', tone, dark))
  figure(
    surface,
    target,
    () => {
      leg(-26, -step, '#b57c3a')
      leg(16, -step, '#b57c3a')
      leg(-46, step, '#d09a55')
      leg(36, step, '#d09a55')
      line(surface, 'M-60-8C-72 0-74 14-70 26', dark, 6)
      fill(
        surface,
        'M-64 2C-66-20-56-30-46-34C-42-62-18-64-10-36C-4-34 2-34 6-36C14-66 38-62 42-34C54-28 60-16 56 4C52 34-58 38-64 2Z',
        sand,
        dark,
      )
      fill(surface, 'M46-24C60-20 66-34 66-52C64-68 70-76 82-76L88-58C82-44 82-8 54 14Z', sand, dark)
      part(surface, 72, -86, 0, () => fill(surface, 'M-6 4L-12-14L4-6Z', '#b57c3a', dark))
      fill(
        surface,
        'M62-74C62-90 78-94 92-88C106-84 118-78 116-68C114-58 98-58 86-58C72-58 62-62 62-74Z',
        sand,
        dark,
      )
      eye(surface, 84, -78, 5.5)
      line(surface, 'M79-86L90-83', dark, 4)
      line(surface, 'M114-66C106-62 98-62 92-64M108-78V-76', dark, 3.5)
    },
    { lift: 5 * Math.sin(2 * t) },
  )
}

const shirt = slope(0, -40, 0, 24, [0, '#5b9bff'], [1, '#2456c4'])

export function drawRunner(surface: Surface, target: Target) {
  const s = Math.sin(6 * target.t)
  const [skin, dark, trousers] = ['#e8b083', '#22325c', '#2b3560']
  // The shin is drawn inside the thigh's part, so the turns add up. For side 1 and s 1 the thigh
  // turns 0.7 and the knee -0.84, which leaves the shin at -0.14, nearly upright.
  const leg = (side: number, colour: string) =>
    part(surface, -2, 20, side * 0.7 * s, () => {
      line(surface, 'M0 0V30', colour, 17)
      part(surface, 0, 30, -side * 0.84 * s, () => {
        line(surface, 'M0 0V26', colour, 14)
        fill(surface, 'M-8 24H8C18 26 24 30 22 38H-8Z', '#16131f')
      })
    })
  const arm = (turn: number, colour: string) =>
    part(surface, 2, -26, turn, () => {
      line(surface, 'M0 0L-4 24', colour, 14)
      line(surface, 'M-4 24L20 32', skin, 11)
    })
  figure(surface, target, () => {
    oval(surface, 0, 94, 46, 7, 'rgba(10, 10, 30, 0.22)')
    // Each arm swings against the leg of its own side: here 0.6 * s goes with the far leg's -0.7 *
    // s. The offset of 0.4 has opposite signs for the two arms, which holds them apart when s is
    // 0.
    arm(0.6 * s - 0.4, '#2456c4')
    leg(-1, '#1d2547')
    fill(surface, 'M-20-36C-14-46 14-46 20-36C26-16 22 8 16 24H-18C-24 8-26-16-20-36Z', shirt, dark)
    leg(1, trousers)
    arm(-0.6 * s + 0.4, '#3f7df0')
    part(surface, 6, -64, 0, () => {
      disc(surface, -26, -12, 11, '#3a241c')
      disc(surface, 0, 0, 27, skin)
      fill(surface, 'M-27 4C-34-22-14-34 6-30C22-28 28-16 27-8C12-8 0-14-8-16C-12-4-18 2-27 4Z', '#3a241c')
      eye(surface, 13, -1, 5)
      line(surface, 'M8 11C12 16 18 15 21 10', '#8a3a2c', 4)
    })
  })
}
