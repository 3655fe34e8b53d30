/*
 * Draws each kind of bird from paths around its own middle, with the head towards positive x.
 * drawBird picks the function by target.type.e; that function turns target.t into sines for wings,
 * head or tail, so a bird's pose follows from its time. The order of painting is the depth: what
 * comes later covers what came before, and swapping two calls can bring a hidden joint into view.
 * The hummingbird and the quail place their own wings, the others go through winged.
 */
import type { Surface } from '../../kit/paint.ts'
import type { Target } from '../targets.ts'
import { ball, disc, eye, figure, fill, line, oval, part, slope } from './pen.ts'

/** A leaf from the shoulder to a tip above and ahead of it. */
const WING = 'M0 8C-50-30-34-104 30-136C64-92 48-14 0 8Z'

/** Wings swing against each other: the far one goes behind the body, the near one before it. */
function winged(
  surface: Surface,
  { far, near, size = 1 }: { far: number; near: number; size?: number },
  wing: (isFar: boolean) => void,
  body: () => void,
) {
  // The shoulders lie 8 apart, so the far wing stays visible behind the near one even when both
  // turn alike.
  const side = (turn: number, isFar: boolean) =>
    part(surface, isFar ? 4 : -4, -4, turn, () => {
      // Scales from the shoulder, after the move there: the wing shrinks or grows without leaving
      // the body.
      surface.scale(size, size)
      wing(isFar)
    })
  side(far, true)
  body()
  side(near, false)
}

/**
 * Shades like this one are set up once and shared by all birds of a kind. They count in the bird's
 * coordinates, so the light travels with the body.
 */
const eagleBody = ball(4, -14, 78, [0, '#a5704a'], [0.55, '#6d4326'], [1, '#442513'])
/**
 * Runs from the shoulder to the tip of WING at 30 −136; a new wing shape needs new ends here.
 */
const eagleWing = slope(0, 0, 30, -136, [0, '#7c4f30'], [1, '#5a3620'])
const eagleHead = ball(2, -10, 38, [0, '#ffffff'], [0.7, '#f6efe4'], [1, '#d9cbb8'])

export function drawEagle(surface: Surface, target: Target) {
  // Swings between −0.5 and 0.5. At 0.5 the far wing stands at 0.2 and the near one at −0.3; at
  // −0.5 they stand at −0.8 and 0.7.
  const beat = 0.5 * Math.sin(3 * target.t)
  figure(surface, target, () => {
    winged(
      surface,
      { far: beat - 0.3, near: -beat + 0.2, size: 1.12 },
      isFar => {
        // The far wing is flat and darker, which keeps the two apart where they cross.
        fill(surface, WING, isFar ? '#4b2c18' : eagleWing, '#2e190c')
        // Long feathers at the tip.
        fill(
          surface,
          'M30-136C64-92 56-44 40-22L22-48L30-62L8-66L18-84L-8-82C-2-106 10-124 30-136Z',
          '#33200f',
        )
        if (!isFar) line(surface, 'M-4-22C-10-46-2-70 12-88M10-16C8-36 14-52 24-66', '#8f6040', 4)
      },
      () =>
        fill(surface, 'M-70 4C-58-34-8-46 34-38C64-32 74-2 54 18C26 44-40 42-70 4Z', eagleBody, '#2e190c'),
    )
    // The tail begins at −52, inside a body that reaches back to −70, so no gap shows between
    // them.
    fill(
      surface,
      'M-52-8L-106-30C-114-26-114-20-110-14L-118-8C-122 0-120 6-114 8L-116 16C-114 24-108 26-102 24L-50 18Z',
      '#f8f3ea',
      '#8b7a66',
    )
    line(surface, 'M-64 0L-108-12M-64 6L-110 12', '#cdbfa9', 3)
    // From here the head counts from its own middle: the beak's tip at 66 lies at 122 of the bird.
    part(surface, 56, -26, 0, () => {
      fill(
        surface,
        'M-30 18C-40-6-24-34 4-34C28-34 40-16 36 2C32 20 16 30-2 28L-10 38L-14 26L-24 32L-24 22Z',
        eagleHead,
        '#8b7a66',
      )
      // Lies under the smaller eye and stays visible around it as a yellow ring.
      disc(surface, 12, -9, 9.5, '#ffc21c')
      eye(surface, 13, -9, 6.5)
      line(surface, 'M2-20L24-16', '#5a4632', 5)
      fill(surface, 'M30-12C48-18 66-8 66 8C66 16 62 22 58 24C58 12 50 8 32 8Z', '#ffb81c', '#a05f06', 4)
      line(surface, 'M32 1C42 0 50 2 56 6', '#b8720a', 3)
    })
  })
}

const humBody = ball(0, -10, 66, [0, '#7df0b4'], [0.5, '#14a06a'], [1, '#0a5a4a'])

export function drawHummingbird(surface: Surface, target: Target) {
  // Not a wing's turn as in the other birds: the ovals take 0.3 of it and tilt by 0.36 at most, in
  // opposite ways.
  const beat = 1.2 * Math.sin(18 * target.t)
  figure(surface, target, () => {
    fill(surface, 'M-58 26C-40-24 10-40 46-28C60-18 56 10 34 20C4 36-32 38-58 26Z', humBody, '#07453b', 6)
    // Too quick to be seen as wings.
    surface.save()
    // Multiplied, not set, so that a bird already drawn half faded keeps fading: 0.5 becomes 0.31.
    // The restore below makes the head solid again.
    surface.globalAlpha *= 0.62
    oval(surface, -4, -66, 22, 62, '#cfeaff', 0.3 * beat)
    oval(surface, -8, 48, 17, 48, '#b7dcfa', -0.3 * beat)
    surface.restore()
    part(surface, 54, -34, 0, () => {
      // The body's shade is used again, but counts from the head's middle here, so the head gets a
      // light spot of its own.
      disc(surface, 0, 0, 29, humBody)
      fill(surface, 'M-14 24C-4 32 18 30 28 8C14 10-4 8-18 14Z', '#f0185c')
      eye(surface, 8, -7, 10)
      fill(surface, 'M24-8L114-2L24 6Z', '#2a2733')
    })
    fill(surface, 'M-50 18L-112 30L-92 36L-112 52L-44 32Z', '#0b7a5c', '#07453b', 5)
  })
}

const quailBody = ball(-2, -12, 82, [0, '#cf9d6b'], [0.6, '#96683f'], [1, '#5f3d22'])

export function drawQuail(surface: Surface, target: Target) {
  const beat = 0.55 * Math.sin(7 * target.t)
  // Slower than the wing, 4 against 7, so that plume and wing don't move in step.
  const nod = Math.sin(4 * target.t)
  figure(surface, target, () => {
    fill(surface, 'M-74 0C-66-44-12-60 34-46C70-34 74 12 46 36C10 62-58 50-74 0Z', quailBody, '#432913', 6)
    line(
      surface,
      'M-20 44C-10 40-6 34-4 28M2 46C12 40 16 34 18 28M24 40C32 34 36 28 36 22M-40 36C-32 32-28 26-26 20',
      '#f3ddbb',
      6,
    )
    // The only wing drawn here: it comes after the body and turns between −0.75 and 0.35.
    part(surface, -8, -14, beat - 0.2, () =>
      fill(surface, 'M22-6C6-28-46-24-70 6C-46 30 8 28 22-6Z', '#7d5331', '#432913'),
    )
    fill(surface, 'M-62-12L-104-26L-98-8L-112-2L-98 8L-104 20L-60 12Z', '#6b4526', '#432913')
    part(surface, 58, -44, 0, () => {
      // The plume nods by itself.
      part(surface, 2, -26 - 4 * nod, 0.15 * nod, () => {
        line(surface, 'M0 0C-2-18 6-32 22-38', '#33210f', 6)
        disc(surface, 25, -37, 9, '#33210f')
      })
      // Comes after the plume and hides its foot, which moves between −22 and −30 and so stays
      // within the radius of 31.
      disc(surface, 0, 0, 31, '#4b2f1a')
      fill(surface, 'M-14 26C-22 8-8-4 10 4C24 10 24 24 10 30Z', '#f6e6c8')
      line(surface, 'M-20-12C-8-20 8-20 20-14', '#f6e6c8', 5)
      eye(surface, 9, -5, 9)
      fill(surface, 'M26-4L52 6L26 12Z', '#3d3540')
    })
  })
}

const henBody = ball(-4, -14, 86, [0, '#ffffff'], [0.6, '#fbf0d9'], [1, '#d9bd8c'])

export function drawChicken(surface: Surface, target: Target) {
  const beat = 0.4 * Math.sin(5 * target.t)
  // Goes from 0 to −6 and back, never past 0: the absolute value folds both halves of the sine
  // into hops with a sharp landing, two for each full turn.
  const lift = -6 * Math.abs(Math.sin(3 * target.t))
  figure(
    surface,
    target,
    () => {
      // The smallest wings of those that share WING: at 0.62 the tip stands about 84 from the
      // shoulder instead of 136.
      winged(
        surface,
        { far: beat - 0.15, near: -beat + 0.1, size: 0.62 },
        isFar => fill(surface, WING, isFar ? '#e3cfa6' : '#fff8e8', '#a98a55', 7),
        () => {
          line(surface, 'M-8 48V72L6 76M-8 72L-20 76M20 46V70L34 74M20 70L8 74', '#e8952a', 7)
          fill(surface, 'M-72-6C-68-30-34-28-10-34C30-60 74-34 68 4C60 54-54 66-72-6Z', henBody, '#a98a55')
        },
      )
      fill(
        surface,
        'M-50 4C-76-2-92-26-90-56C-82-58-76-54-74-48C-72-62-64-70-56-70C-52-64-52-58-54-50C-48-60-38-62-32-58C-32-40-34-22-34-8Z',
        '#f3e4c2',
        '#a98a55',
      )
      part(surface, 54, -44, 0, () => {
        // The comb comes before the head, which covers the lower edge of the three discs and joins
        // them.
        for (const [x, y, r] of [
          [-12, -28, 10],
          [2, -34, 12],
          [16, -29, 9],
        ] as const)
          disc(surface, x, y, r, '#e8203a')
        fill(surface, 'M-26 26C-36-2-22-28 4-28C26-28 32-10 28 6C24 22 14 30 8 34Z', henBody, '#a98a55')
        oval(surface, 24, 22, 8, 13, '#e8203a')
        disc(surface, 9, -6, 9, '#f5a524')
        eye(surface, 9.5, -6, 6.5)
        fill(surface, 'M24-8L52 3L24 12Z', '#f79a1e', '#b5620b', 4)
      })
    },
    { lift },
  )
}

const duckBody = ball(-4, -12, 82, [0, '#c99a6c'], [0.6, '#8c6240'], [1, '#573a24'])
const duckHead = ball(4, -10, 38, [0, '#4fd08a'], [0.55, '#138a52'], [1, '#0a4f3a'])

export function drawDuck(surface: Surface, target: Target) {
  const beat = 0.5 * Math.sin(5 * target.t)
  figure(
    surface,
    target,
    () => {
      winged(
        surface,
        { far: beat - 0.3, near: -beat + 0.22, size: 0.84 },
        isFar => {
          fill(surface, WING, isFar ? '#5d4027' : '#9c7250', '#3f2814')
          // Drawn within the wing's own turn and scale, so the blue patch swings along; on the far
          // wing it is left out.
          if (!isFar) fill(surface, 'M-22-60L40-40L44-56L-20-78Z', '#3a6fd8')
        },
        () =>
          fill(surface, 'M-84 0C-70-20-44-32-8-36C34-40 66-24 64 6C58 44-50 50-84 0Z', duckBody, '#3f2814'),
      )
      fill(surface, 'M-62-8L-98-28C-98-18-94-12-90-8C-98-6-100 0-96 6L-62 10Z', '#33241a')
      // Neck, white ring, head.
      fill(surface, 'M34-16C36-34 40-44 46-52L78-40C76-26 72-10 66 2Z', duckHead)
      // Follows the lower edge of the neck just above it, and so parts the green from the brown
      // body.
      line(surface, 'M37-18C46-8 56-4 67-3', '#fff', 9)
      part(surface, 62, -56, 0, () => {
        // Covers the top of the neck: its corners lie about 17 and 23 from this middle, within the
        // radius of 31.
        disc(surface, 0, 0, 31, duckHead)
        eye(surface, 9, -8, 8)
        fill(surface, 'M24-8C40-10 62-2 68 6C70 14 60 16 48 15L22 14Z', '#ffc42e', '#b07708', 4)
        line(surface, 'M28 4C40 4 52 6 62 9', '#a56f08', 4)
      })
    },
    { lift: 5 * Math.sin(3 * target.t) },
  )
}

const parrotBody = slope(0, -48, 10, 48, [0, '#57d96a'], [0.6, '#1fa04b'], [1, '#0f7038'])
const parrotChest = ball(38, 14, 40, [0, '#ffe14d'], [1, '#ff9a1f'])

export function drawParrot(surface: Surface, target: Target) {
  const { t } = target
  // The widest swing here with the robin's: the far wing goes from −1.03 to 0.27, the near one
  // from −0.41 to 0.89.
  const beat = 0.65 * Math.sin(6 * t)
  figure(surface, target, () => {
    winged(
      surface,
      { far: beat - 0.38, near: -beat + 0.24, size: 0.94 },
      isFar => {
        fill(surface, WING, isFar ? '#1750b4' : '#2b7df0', '#0c347c')
        line(surface, 'M2-12C-16-40-6-84 24-114', isFar ? '#1391a0' : '#2fe0d0', 11)
      },
      () => {
        fill(surface, 'M-60 8C-52-30-10-48 30-42C62-36 70-4 50 20C24 46-36 42-60 8Z', parrotBody, '#0b5228')
        fill(surface, 'M22 36C10 22 22-8 52-14C66-2 56 26 22 36Z', parrotChest)
      },
    )
    fill(surface, 'M-46-6C-82 0-116 10-142 30C-110 34-72 30-44 18Z', '#1fa04b', '#0b5228')
    // Shares its tip with the green tail and lies over the lower part, so green remains along the
    // top.
    fill(surface, 'M-56 10C-86 12-112 20-142 30C-110 34-78 30-54 20Z', '#22c7c0')
    // The head rocks once while the wings beat three times; cheek, eye and beak are drawn inside
    // and turn with it.
    part(surface, 56, -38, 0.12 * Math.sin(2 * t), () => {
      disc(surface, 0, 0, 33, parrotBody)
      fill(surface, 'M-12-31C6-40 32-26 33-2C20-6 2-14-12-31Z', '#f0303c')
      disc(surface, 10, -5, 11, '#fff')
      eye(surface, 11, -5, 7)
      fill(surface, 'M27-13C52-18 62 4 50 28C44 18 36 14 24 13Z', '#fff1d2', '#6e5a3a', 4)
      fill(surface, 'M25 14C34 14 40 18 42 24C34 28 26 26 20 20Z', '#4a4048')
    })
  })
}

const owlBody = ball(0, -6, 84, [0, '#c9a074'], [0.55, '#94693f'], [1, '#5e3f24'])
const owlFace = ball(0, 0, 50, [0, '#fff6e2'], [0.7, '#f0dcb8'], [1, '#cfac7c'])

export function drawOwl(surface: Surface, target: Target) {
  const { t } = target
  const beat = 0.45 * Math.sin(4 * t)
  // A blink: the sine passes 0.92 once in about 5.2 of t and stays above it for about 0.67.
  // Meanwhile the pupils have 0.4 of their height.
  const open = Math.sin(1.2 * t) > 0.92 ? 0.4 : 1
  figure(surface, target, () => {
    winged(
      surface,
      { far: beat - 0.25, near: -beat + 0.2, size: 0.98 },
      isFar => {
        fill(surface, WING, isFar ? '#5e3f24' : '#a67a4d', '#3d2713')
        line(
          surface,
          'M-26-42C-6-36 20-32 42-38M-24-66C-4-60 24-58 48-64M-10-90C6-86 26-86 46-92',
          isFar ? '#3d2713' : '#6e4a2a',
          7,
        )
      },
      () => {
        fill(surface, 'M-62 6C-60-44-20-58 14-56C52-54 66-24 58 12C50 58-50 62-62 6Z', owlBody, '#3d2713')
        line(surface, 'M-30 26V36M-12 32V43M6 33V44M24 29V39M-22 10V20M-4 15V25M14 13V23', '#5e3f24', 6)
      },
    )
    fill(surface, 'M-52 14L-92 22L-82 32L-92 42L-42 38Z', '#7b5533', '#3d2713')
    part(surface, 26, -30, 0, () => {
      // The ears come before the face, which then covers the edge where they join it.
      fill(surface, 'M-40-24L-46-62L-12-42ZM40-24L48-62L14-42Z', '#5e3f24', '#3d2713')
      fill(
        surface,
        'M0-40C34-48 54-18 46 10C38 38 14 42 0 36C-14 42-38 38-46 10C-54-18-34-48 0-40Z',
        owlFace,
        '#6e4a2a',
      )
      for (const x of [-19, 19]) {
        disc(surface, x, -3, 17, '#ffc928')
        disc(surface, x, -3, 17.5, 'rgba(255, 240, 160, 0.35)')
        oval(surface, x, -3, 10, 10 * open, '#1c1420')
        // In a blink the pupil reaches only 4 up from its middle, and this glint would lie outside
        // it.
        if (open === 1) disc(surface, x + 4, -7, 3.5, '#fff')
      }
      fill(surface, 'M-7 10L7 10L0 26Z', '#e0922a', '#8a5310', 3)
    })
  })
}

const robinBody = ball(-4, -14, 78, [0, '#9c7553'], [0.6, '#64452e'], [1, '#3d281a'])
const robinBreast = ball(32, 6, 52, [0, '#ff8a4a'], [0.7, '#ee5222'], [1, '#c43a14'])

export function drawRobin(surface: Surface, target: Target) {
  const { t } = target
  // Full turn in about 0.79 of t, twice as quick as the tail below.
  const beat = 0.65 * Math.sin(8 * t)
  figure(surface, target, () => {
    winged(
      surface,
      { far: beat - 0.35, near: -beat + 0.28, size: 0.86 },
      isFar => fill(surface, WING, isFar ? '#3d281a' : '#7a5539', '#2a1a10', 6),
      () => {
        fill(surface, 'M-66 2C-58-38-10-54 32-46C66-38 74 0 52 26C22 54-42 44-66 2Z', robinBody, '#2a1a10', 6)
        fill(surface, 'M-8 40C-12 12 12-20 58-34C76-10 68 16 50 28C32 42 8 46-8 40Z', robinBreast)
      },
    )
    // The tail slides up and down by 6 without turning. Its root at −52 stays over the body, which
    // ends at −66.
    part(surface, -52, 6 * Math.sin(4 * t), 0, () =>
      fill(surface, 'M0-10L-54-20L-48-8L-60 0L-48 8L-54 20L2 14Z', '#4b3221', '#2a1a10', 6),
    )
    part(surface, 54, -38, 0, () => {
      disc(surface, 0, 0, 32, robinBody)
      fill(surface, 'M-6 30C4 8 16 0 31-2C34 14 20 34-6 30Z', robinBreast)
      disc(surface, 8, -8, 12, '#fff')
      eye(surface, 9, -8, 8.5)
      fill(surface, 'M28-6L58 4L28 10Z', '#f2b33a', '#8a5c10', 4)
    })
  })
}

/**
 * The keys must equal target.type.e to the letter. A new bird needs an entry here as well as its
 * function; without one it appears as a robin and no error tells of it.
 */
const BIRDS: Readonly<Record<string, typeof drawRobin>> = {
  eagle: drawEagle,
  hummingbird: drawHummingbird,
  quail: drawQuail,
  chicken: drawChicken,
  duck: drawDuck,
  parrot: drawParrot,
  owl: drawOwl,
  robin: drawRobin,
}
export const drawBird = (surface: Surface, target: Target) =>
  (BIRDS[target.type.e] ?? drawRobin)(surface, target)
