/*
 * Draws ten swimming targets, each by its own function, which takes a surface and a target and
 * hands figure a callback with the strokes. Later strokes cover earlier ones, so a callback works
 * from the tail over the body to markings, fins and eye. Coordinates are local to the creature,
 * with the snout toward positive x and the back toward negative y. Movement comes from sines of
 * target.t alone, so nothing is kept here between calls. Skins and forked tails are built once
 * when the module loads and are used again by each call.
 */
import type { Surface } from '../../kit/paint.ts'
import type { Target } from '../targets.ts'
import { fin, flank, fork, rEye, rLateralLine, rScales, rTail, spots, TORPEDO } from './fish-parts.ts'
import { ball, disc, figure, fill, line, oval, part, slope } from './pen.ts'

/**
 * The joint lies at the origin and the fin trails back and down to (-46, 22), so a caller gives
 * the joint's place on the body and a turn. Seven of the fish share this path, and a change here
 * shows on each of them.
 */
const PECTORAL = 'M0-4C-12 8-30 22-46 22C-44 8-28-10 0-4Z'
/**
 * Its callers all pass a turn of 0, so this fin stays still against the body.
 */
const VENTRAL = 'M0 0C-8 14-22 22-34 22C-32 10-24 0-14-2Z'

/**
 * flank runs its stops from y -42 to 42, which suits the TORPEDO body of about -38 to 40. The side
 * colour lands at y 0 and the belly colour at -42 + 0.86 * 84, about y 30, and it stays flat below
 * that.
 */
const sharkSkin = flank('#41566e', '#7d95ac', '#f7fafc')

/**
 * Only the tail and the back fin move, by up to 0.22 and 0.04, on sines of different speed, so
 * they don't keep step. The tail is a path of its own, without the rays that a Fork brings.
 */
export function drawShark(surface: Surface, target: Target) {
  const { t } = target
  const dark = '#26374a'
  figure(surface, target, () => {
    // The tail goes first because its root, turned about x -86, lies inside the body, which ends
    // at x -90. Filled afterwards, the body hides the root.
    part(surface, -86, 0, 0.22 * Math.sin(2.8 * t), () =>
      fill(
        surface,
        'M2-9C-16-16-34-48-60-62C-52-34-42-14-40 0C-42 14-52 34-60 62C-34 48-16 16 2 9Z',
        '#5b7189',
        dark,
        4,
      ),
    )
    fill(surface, TORPEDO, sharkSkin, dark, 4)
    fin(surface, [30, 20], 0, 'M0 0C-10 22-34 46-62 54C-54 34-44 12-30-2Z', '#5b7189', dark)
    fin(
      surface,
      [-2, -33],
      0.04 * Math.sin(0.8 * t),
      'M20 0C4-20-8-46-32-56C-30-32-34-12-30 3Z',
      '#4c627a',
      dark,
    )
    fin(surface, [-56, -24], 0, 'M8 0C0-10-6-16-18-18C-16-10-18-2-16 5Z', '#4c627a', dark)
    fin(surface, [-46, 29], 0, 'M8 0C0 10-8 16-20 16C-16 8-16 2-16-4Z', '#c8d4de', dark)
    line(surface, 'M40-14C35-4 35 8 40 18M31-14C26-4 26 8 31 18M49-12C45-4 45 6 49 14', '#33475c', 3.5)
    // Mouth, and the only teeth among the fish.
    fill(surface, 'M97 9C84 22 70 24 58 18C70 16 84 12 97 9Z', '#5c1622', dark, 3)
    // The zigzag has to follow the mouth, or the dark red would cover it. No contour is passed, so
    // the white points have no outline, and their tips climb from y 22 to 18 as the mouth rises
    // toward the snout.
    fill(surface, 'M64 17L67 22L70 16.5L73 22L76 15.500L79 21L82 14L85 18L88 12Z', '#fff')
    rEye(surface, 72, -8, 7.5)
  })
}

const walleyeSkin = flank('#6d6a22', '#c3ae45', '#f7f0cf')
/**
 * The first number must stay negative: fork writes it straight after -40 in the path text, and
 * only its minus sign keeps the two apart. With -42 the lobe's tip lies at (-60, -42), and the
 * outermost ray ends short of it, at x -38 - 42 / 4 = -48.5 and y 0.74 * -42 = -31.08.
 */
const walleyeTail = fork(-42, 42, '#8c8430', '#b5a548', '#4d4a14')

export function drawWalleye(surface: Surface, target: Target) {
  // One sine moves both the tail and the side fin, so they beat together. The fin's offset keeps
  // it mostly to one side: 0.26 * swim - 0.16 runs from -0.42 to 0.1.
  const swim = Math.sin(3.5 * target.t)
  const dark = '#4d4a14'
  figure(surface, target, () => {
    rTail(surface, 0.3 * swim, walleyeTail)
    fill(surface, TORPEDO, walleyeSkin, dark, 4)
    for (const [x, y, r] of [
      [-52, -14, 13],
      [-20, -22, 16],
      [14, -22, 16],
      [44, -16, 11],
    ] as const)
      oval(surface, x, y, r, 13, 'rgba(60, 56, 12, 0.42)')
    rScales(surface)
    fin(surface, [10, -34], 0, 'M26 4L20-16L10-12L4-26L-6-18L-14-28L-22-16L-32-20L-34 4Z', '#a89b3c', dark)
    fin(surface, [-44, -26], 0, 'M12 0L4-20L-18-14L-16 7Z', '#a89b3c', dark)
    fin(surface, [36, 12], 0.26 * swim - 0.16, PECTORAL, '#d9b84f', dark)
    fin(surface, [8, 36], 0, VENTRAL, '#e2c662', dark)
    line(surface, 'M102 4C92 12 82 14 70 12', dark, 4)
    line(surface, 'M52-20C42-8 42 10 52 22', 'rgba(60, 56, 12, 0.6)', 4)
    rEye(surface, 72, -10, 18)
    // A yellow film over the finished eye; drawn before rEye it would be covered. Its radius of 15
    // just takes in the dark disc, whose radius is 0.82 * 18 = 14.76, so the pale rim keeps nearly
    // all its colour.
    disc(surface, 72, -10, 15, 'rgba(255, 214, 74, 0.28)')
    rLateralLine(surface, -76, 40, -2, '#5c5818')
  })
}

/**
 * This body reaches from about y -60 to 60, so it has a slope of its own. The stops of flank end
 * at 42 and would leave the back and belly beyond them flat.
 */
const gillSkin = slope(0, -62, 0, 62, [0, '#1c4a72'], [0.45, '#3f8fa8'], [0.75, '#e9b25c'], [1, '#f6dca0'])
/**
 * The glow fades to an orange of alpha 0 rather than to plain transparent, because canvas blends
 * colour and alpha separately and transparent black would darken the rim. The stop at 0.7 lies 0.7
 * * 52 = 36.4 from the centre.
 */
const gillBreast = ball(
  34,
  34,
  52,
  [0, '#ff9a2e'],
  [0.7, 'rgba(255, 138, 30, 0.7)'],
  [1, 'rgba(255, 138, 30, 0)'],
)
const gillSheen = ball(0, -20, 62, [0, 'rgba(96, 240, 226, 0.5)'], [1, 'rgba(96, 240, 226, 0)'])
const gillTail = fork(-40, 40, '#2a6a92', '#3c86ac', '#12324c')

export function drawBluegill(surface: Surface, target: Target) {
  const swim = Math.sin(4 * target.t)
  const dark = '#12324c'
  const body = 'M94 0C74-50 30-64-10-60C-50-56-76-28-90-11L-90 11C-76 28-50 56-10 60C30 64 74 50 94 0Z'
  figure(surface, target, () => {
    rTail(surface, 0.32 * swim, gillTail)
    fill(surface, body, gillSkin, dark, 5)
    // The body path is filled twice more, so both glows end at the body's edge. Neither call
    // passes a contour, so the outline belongs to the first fill alone.
    fill(surface, body, gillSheen)
    fill(surface, body, gillBreast)
    line(surface, 'M-58-30V28M-36-44V40M-12-50V42M12-50V34', 'rgba(14, 44, 76, 0.34)', 10)
    rScales(surface)
    fin(surface, [-6, -56], 0, 'M38 8L32-12L22-8L14-22L4-14L-8-24L-18-12L-32-16L-48 18Z', '#2f7698', dark)
    fin(surface, [30, 12], 0.3 * swim - 0.18, PECTORAL, '#f0b85e', dark)
    fin(surface, [-6, 56], 0, 'M18 2C8 18-12 26-30 20C-26 8-22 0-18-4Z', '#f0a748', dark)
    // The dark ear is what it is known by.
    line(surface, 'M50-24C38-12 38 14 50 28', 'rgba(14, 44, 76, 0.6)', 4)
    oval(surface, 40, -8, 11, 9, '#0b1a2a')
    line(surface, 'M92 4C84 10 78 12 70 10', dark, 4)
    rEye(surface, 66, -12, 11)
    rLateralLine(surface, -74, 26, -18, '#7fe0ff')
  })
}

const sturgeonSkin = flank('#5c5344', '#94866e', '#ece3cf')

export function drawSturgeon(surface: Surface, target: Target) {
  const { t } = target
  const swim = Math.sin(2.5 * t)
  const dark = '#3a3428'
  figure(surface, target, () => {
    // The upper lobe reaches 64 from the root and the lower one 32, while the forks built in this
    // file have lobes of equal reach.
    part(surface, -86, 0, 0.18 * swim, () =>
      fill(
        surface,
        'M2-10C-20-16-42-50-62-64C-56-36-46-14-38 0C-38 10-40 22-44 32C-24 28-10 18 2 10Z',
        '#766a55',
        dark,
        4,
      ),
    )
    fill(surface, TORPEDO, sturgeonSkin, dark, 4)
    // Nine plates run from x 60 back to -76 on a shallow parabola that follows the back. It is
    // highest between n 2 and n 3: the first plate sits at -34 + 0.32 * 6.25 = -32, the third at
    // about -33.9 and the last at about -24.3.
    for (let n = 0; n < 9; n++)
      part(surface, 60 - 17 * n, -34 + 0.32 * (n - 2.5) ** 2, 0, () =>
        fill(surface, 'M-9 5L-1-9L9 5Z', '#cdbf9f', dark, 3),
      )
    line(
      surface,
      'M-70 2L-60-3L-50 2M-36 2L-26-3L-16 2M-2 2L8-3L18 2M30 2L40-3L50 1',
      'rgba(240, 230, 205, 0.6)',
      4,
    )
    fin(surface, [-58, -25], 0, 'M10 0C2-14-10-24-26-26C-24-14-22-4-20 8Z', '#7d715b', dark)
    fin(surface, [40, 20], 0.22 * swim - 0.1, PECTORAL, '#8d806a', dark)
    fin(surface, [-26, 32], 0, VENTRAL, '#8d806a', dark)
    // The whiskers come before the snout plate so that it hides their roots, which step from (106,
    // 7) to (88, 13). Each is 0.9 ahead of the one before it in phase, which makes the row ripple
    // instead of swinging as one.
    for (let n = 0; n < 4; n++)
      part(surface, 106 - 6 * n, 7 + 2 * n, 0.3 * Math.sin(3 * t + 0.9 * n), () =>
        line(surface, 'M0 0C-2 8 0 14-4 22', '#efe4cb', 3.5),
      )
    // This plate reuses the body's skin, and as neither is moved by part, the shades line up where
    // they meet. It also covers the tip of TORPEDO at x 104 and carries the snout on to 140.
    fill(surface, 'M140-3C114-12 94-24 60-33C50-12 50 12 60 32C94 24 114 8 140-3Z', sturgeonSkin, dark, 4)
    line(surface, 'M96 13C88 18 80 18 74 15', dark, 4)
    rEye(surface, 82, -9, 8)
    rLateralLine(surface, -80, 50, 12, '#4a4232')
  })
}

const whaleSkin = slope(0, -56, 0, 60, [0, '#2c4a72'], [0.55, '#4a74a4'], [1, '#33567f'])

export function drawWhale(surface: Surface, target: Target) {
  const { t } = target
  const dark = '#182c48'
  figure(surface, target, () => {
    part(surface, -92, -4, 0.18 * Math.sin(1.5 * t), () =>
      fill(
        surface,
        'M6-10C-16-14-26-36-58-50C-70-34-56-14-34-4C-52 2-66 20-62 38C-36 34-12 20 6 12Z',
        '#35587f',
        dark,
        4,
      ),
    )
    const body = 'M96 8C98-30 66-56 18-56C-34-56-66-26-96-14L-94 8C-66 16-44 54 18 58C62 60 94 44 96 8Z'
    fill(surface, body, whaleSkin, dark, 4)
    fill(surface, 'M95 18C74 28 38 22 2 16C-14 34-6 54 20 57C62 59 90 46 95 18Z', '#e3edf4')
    line(surface, 'M86 36C60 42 32 38 4 30M78 46C56 50 30 47 6 40M64 54C46 56 28 54 14 49', '#9db4c8', 3.5)
    // The first curve of the pale belly, stroked again as a dark edge. The same numbers stand in
    // both paths and must be changed together.
    line(surface, 'M95 18C74 28 38 22 2 16', dark, 4)
    spots(surface, '#dfe7ea', [84, -14, 4], [78, -22, 3], [88, -4, 3], [-30, -32, 3.5], [-38, -26, 2.5])
    fin(surface, [14, 30], 0.35, 'M10 0C0 26-26 46-52 44C-46 26-30 4-12-6Z', '#35587f', dark)
    fin(surface, [-50, -36], 0, 'M14-2C6-12-4-18-18-18C-14-10-14-2-14 8Z', '#2c4a72', dark)
    rEye(surface, 58, 4, 6.5)
    // The spout comes and goes at once, without a fade. The sine is above 0.55 for about 31% of
    // its period, so out of every 5.24 of t it shows for about 1.65.
    if (Math.sin(1.2 * t) > 0.55) {
      line(
        surface,
        'M42-58C42-80 34-96 16-98M42-58C42-82 52-100 70-100M42-58V-100',
        'rgba(214, 240, 255, 0.9)',
        7,
      )
      for (const [x, y, r] of [
        [12, -88, 6],
        [74, -90, 6],
        [42, -112, 7],
      ] as const)
        disc(surface, x, y, r, 'rgba(214, 240, 255, 0.9)')
    }
  })
}

const salmonSkin = flank('#5f7f92', '#c9d7de', '#fdfdfb')
const salmonTail = fork(-46, 46, '#9c4438', '#c46a50', '#4c2622')

export function drawSalmon(surface: Surface, target: Target) {
  const swim = Math.sin(3.8 * target.t)
  const dark = '#34495a'
  figure(surface, target, () => {
    rTail(surface, 0.32 * swim, salmonTail)
    fill(surface, TORPEDO, salmonSkin, dark, 4)
    // The pale sheen goes on before the spots and scales; painted later, at alpha 0.6, it would
    // wash them out.
    fill(surface, 'M78-10C30-24-30-20-78-5C-30-10 30-12 78-10Z', 'rgba(255, 255, 255, 0.6)')
    spots(
      surface,
      '#33475a',
      [-56, -18, 4],
      [-40, -24, 4.5],
      [-24, -30, 4],
      [-8, -25, 4.5],
      [8, -33, 4],
      [22, -27, 4.5],
      [38, -30, 4],
      [50, -22, 3.5],
      [-32, -14, 3.5],
    )
    rScales(surface)
    fin(surface, [0, -37], 0, 'M22 2C12-16-2-28-20-28C-20-16-20-6-22 4Z', '#8a5a52', dark)
    // drawTrout has the same path and joint for this fin in another colour, so a change of shape
    // meant for both has to be made twice.
    fin(surface, [-62, -23], 0, 'M6 0C2-8-6-14-14-12C-12-6-12 0-10 4Z', '#b5604c', dark)
    fin(surface, [38, 14], 0.3 * swim - 0.18, PECTORAL, '#c47a64', dark)
    fin(surface, [-4, 37], 0, VENTRAL, '#c47a64', dark)
    // The hooked jaw.
    fill(surface, 'M106 0C110 6 108 12 102 12C92 14 80 15 68 11C82 9 96 6 106 0Z', '#a7bcc8', dark, 4)
    line(surface, 'M54-20C44-8 44 10 54 22', 'rgba(52, 73, 90, 0.6)', 4)
    rEye(surface, 74, -9, 9)
    rLateralLine(surface, -78, 42, 0, '#5f7f92')
  })
}

const bassSkin = flank('#2f5a2c', '#7fa84a', '#f0f2cc')
const bassTail = fork(-42, 42, '#4a7a34', '#6f9a44', '#1f3a1c')

export function drawBass(surface: Surface, target: Target) {
  const swim = Math.sin(3.5 * target.t)
  const dark = '#1f3a1c'
  figure(surface, target, () => {
    rTail(surface, 0.3 * swim, bassTail)
    fill(surface, TORPEDO, bassSkin, dark, 4)
    fill(
      surface,
      'M60-4C40-14 20-2 0-8C-24-14-50-4-88-5L-88 4C-50 8-24 4 0 8C20 12 40 4 60 6Z',
      'rgba(26, 50, 22, 0.82)',
    )
    rScales(surface)
    fin(surface, [16, -34], 0, 'M22 4L16-18L6-14L0-26L-8-16L-18-22L-22 3Z', '#5f8c3c', dark)
    fin(surface, [-30, -30], 0, 'M18-2C12-20 0-28-18-24C-16-14-16-4-18 6Z', '#5f8c3c', dark)
    fin(surface, [36, 14], 0.28 * swim - 0.16, PECTORAL, '#a5b85a', dark)
    fin(surface, [0, 37], 0, VENTRAL, '#a5b85a', dark)
    fill(surface, 'M106 2C104 16 88 26 62 22C58 16 60 10 64 8C80 10 94 8 106 2Z', '#9fb95c', dark, 4)
    line(surface, 'M52-22C42-8 42 12 54 24', 'rgba(31, 58, 28, 0.7)', 4)
    rEye(surface, 72, -10, 10)
    // At y -14 the dashes run above the dark stripe; at y 0, where the salmon and trout have them,
    // they would cross it.
    rLateralLine(surface, -78, 40, -14, '#dce8a0')
  })
}

const troutSkin = flank('#5c6a2c', '#a5a258', '#fbf3d8')
const troutTail = fork(-40, 40, '#6d7434', '#969050', '#3a421a')

export function drawTrout(surface: Surface, target: Target) {
  const swim = Math.sin(4 * target.t)
  const dark = '#3a421a'
  figure(surface, target, () => {
    rTail(surface, 0.3 * swim, troutTail)
    fill(surface, TORPEDO, troutSkin, dark, 4)
    fill(surface, 'M84-3C40-14-30-12-86-5L-86 6C-30 10 40 12 84 6Z', 'rgba(240, 92, 132, 0.68)')
    const places: [number, number, number][] = [
      [-70, -13, 4],
      [-52, -20, 4.5],
      [-34, -26, 4.5],
      [-14, -30, 4.5],
      [8, -32, 4.5],
      [28, -29, 4.5],
      [46, -24, 4],
      [-44, 17, 4],
      [-18, 20, 4],
      [-24, -15, 3.5],
      [14, -17, 3.5],
      [80, -13, 3],
    ]
    // The halos must be laid before the spots, or they would pale them. A spot of r 4 gets a disc
    // of 7, and as spots flattens it to 0.8 * 4 = 3.2, a ring of 3 shows at the sides and 3.8
    // above and below.
    for (const [x, y, r] of places) disc(surface, x, y, r + 3, 'rgba(252, 244, 214, 0.75)')
    spots(surface, '#33300f', ...places)
    rScales(surface)
    fin(surface, [0, -37], 0, 'M22 2C12-16-2-26-20-26C-20-14-20-4-22 4Z', '#7d8040', dark)
    fin(surface, [-62, -23], 0, 'M6 0C2-8-6-14-14-12C-12-6-12 0-10 4Z', '#c46a3c', dark)
    fin(surface, [38, 14], 0.28 * swim - 0.18, PECTORAL, '#d9a45c', dark)
    fin(surface, [-4, 37], 0, VENTRAL, '#d9a45c', dark)
    line(surface, 'M102 4C92 12 82 14 72 12', dark, 4)
    line(surface, 'M56-20C46-8 46 10 56 22', 'rgba(58, 66, 26, 0.6)', 4)
    rEye(surface, 74, -8, 10)
    rLateralLine(surface, -78, 44, 0, '#8a2c4c')
  })
}

const clownSkin = ball(10, -12, 96, [0, '#ffb04a'], [0.5, '#ff7a1c'], [1, '#d94a08'])
const clownTail = fork(-34, 34, '#ff8a26', '#ff7414', '#7c2a04')

/**
 * Alone in this file it passes figure a lift, from -2.5 to 2.5. That runs at 5 * t and the tail at
 * 7 * t, so the two drift in and out of step.
 */
export function drawClownfish(surface: Surface, target: Target) {
  const { t } = target
  const swim = Math.sin(7 * t)
  const dark = '#7c2a04'
  // Fixes the colour and the near-black contour, so the three fins match the outlines of the bands
  // rather than the brown edge of the body and tail.
  const round = (surface: Surface, [x, y]: [number, number], turn: number, d: string) => {
    fin(surface, [x, y], turn, d, '#ff8a26', '#1c1210')
  }
  figure(
    surface,
    target,
    () => {
      rTail(surface, 0.38 * swim, clownTail)
      fill(
        surface,
        'M96 0C80-42 40-54-4-50C-48-46-76-22-90-11L-90 11C-76 22-48 46-4 50C40 54 80 42 96 0Z',
        clownSkin,
        dark,
        6,
      )
      const band = '#fffaf2'
      fill(surface, 'M50-43C36-20 34 20 50 43L28 49C16 22 18-20 30-49Z', band, '#1c1210', 6)
      // The bands are not clipped to the body; their ends are placed by hand on its outline. This
      // one starts at (-4, -50), the very point where two curves of the body meet, so a new body
      // shape needs new ends here.
      fill(surface, 'M-4-50C4-26 0 26-6 50L-30 45C-22 22-24-22-28-45Z', band, '#1c1210', 6)
      fill(surface, 'M-66-24C-60-10-60 10-66 24L-80 17C-76 8-76-8-80-17Z', band, '#1c1210', 6)
      round(surface, [4, -48], 0, 'M26 6C24-10 12-16 2-10C-6-20-24-16-26-2L-40 8Z')
      round(surface, [20, 12], 0.42 * swim - 0.18, 'M0-8C-22-14-42 0-38 14C-30 26-8 18 0 8Z')
      round(surface, [4, 48], 0, 'M14 0C12 16-4 24-16 16C-18 8-14 0-10-2Z')
      line(surface, 'M56-26C49-10 49 10 56 26', 'rgba(124, 42, 4, 0.55)', 5)
      line(surface, 'M94 6C88 14 82 16 76 14M88-2C84 0 82 2 80 4', dark, 5)
      rEye(surface, 66, -10, 12)
    },
    { lift: 2.5 * Math.sin(5 * t) },
  )
}

const catSkin = flank('#3c4656', '#748195', '#dfe3e4')
const catTail = fork(-40, 40, '#4e5a6c', '#66748a', '#242c38')

export function drawCatfish(surface: Surface, target: Target) {
  const { t } = target
  const swim = Math.sin(3 * t)
  const dark = '#242c38'
  /** Whiskers by pairs: from the snout, then from the chin. */
  const barbels = [
    [94, 2, 'M0 0C16 6 26 22 24 44'],
    [92, 4, 'M0 0C10 12 14 28 6 48'],
    [96, -4, 'M0 0C16-4 28 2 36 16'],
    [96, -6, 'M0 0C14-12 28-12 38-4'],
    [84, 14, 'M0 0C4 8 4 14 0 22'],
    [78, 16, 'M0 0C3 8 2 14-3 21'],
    [72, 18, 'M0 0C2 8 0 14-5 20'],
    [66, 19, 'M0 0C1 7-2 13-7 18'],
  ] as const
  figure(surface, target, () => {
    rTail(surface, 0.28 * swim, catTail)
    fill(surface, TORPEDO, catSkin, dark, 4)
    for (const [x, y, r] of [
      [-54, -12, 11],
      [-24, -22, 14],
      [8, -14, 12],
      [-34, 6, 10],
    ] as const)
      oval(surface, x, y, r, 0.7 * r, 'rgba(30, 36, 48, 0.4)')
    fin(surface, [16, -36], 0, 'M12 2L-4-32L-12-26C-14-14-14-4-16 3Z', '#5a677a', dark)
    fin(surface, [-60, -23], 0, 'M8 0C2-8-6-12-16-10C-14-4-12 2-12 6Z', '#5a677a', dark)
    fin(surface, [38, 18], 0.25 * swim - 0.12, PECTORAL, '#5a677a', dark)
    fin(surface, [-8, 37], 0, 'M14 0C4 14-22 20-40 10C-34 4-26-2-18-4Z', '#8a97a8', dark)
    fill(surface, 'M110 2C108-14 86-26 58-28C48-14 48 14 58 26C84 26 108 18 110 2Z', catSkin, dark, 4)
    line(surface, 'M108 6C94 14 80 14 68 10', dark, 4)
    rEye(surface, 78, -12, 7)
    // The index serves as phase, so neighbouring whiskers are 1 apart and don't swing as one. They
    // come last and so lie over the head plate and the lips.
    barbels.forEach(([x, y, d], n) => {
      part(surface, x, y, 0.16 * Math.sin(2.5 * t + n), () => line(surface, d, dark, 4))
    })
  })
}
