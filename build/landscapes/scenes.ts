/*
 * Paints four landscapes on canvases and hands each back as a JPEG data URL under its name. A
 * scene works from back to front, because later paint covers earlier: sky, ridges, then trees and
 * grass. paintRidge returns the ridge's line as a function of x, and wood and paintGrass take that
 * line to place what grows there. Heights in the scene tables are fractions of HEIGHT counted from
 * the top, while tree positions and sizes are in pixels.
 */
import { type Canvas, css, makeCanvas, paintRidge, paintSky, rgb, shine } from './paint.ts'
import { type Leaves, paintGrass, paintShadow, paintTree, type Tree } from './plants.ts'

const WIDTH = 1800
const HEIGHT = 1200

/** Trees along a line of the ground, the farthest first. */
function wood(
  canvas: Canvas,
  line: (x: number) => number,
  trees: [x: number, tall: number, kind: Tree['kind'], nearer?: number][],
  leaves: Leaves,
  shadow: string,
  long?: number,
) {
  // A tree's foot is put 6 px below the line, plus `nearer`; y grows downwards, so a larger sum
  // stands closer to the viewer. With `nearer` 60 the foot is 66 px below the line, with -10 it is
  // 4 px above it.
  const placed = trees.map(([x, tall, kind, nearer = 0]) => ({ x, y: line(x) + 6 + nearer, tall, kind }))
  // The scenes list their trees in no particular order, so the depth comes from this sort: without
  // it a far tree could be painted over a near one. It sorts the array that map has just made, not
  // the caller's.
  placed.sort((a, b) => a.y - b.y)
  // All shadows go down before the first tree; in a single loop, the shadow of a nearer tree would
  // darken the trunk or crown of one already painted.
  for (const tree of placed) paintShadow(canvas, tree, shadow, long)
  for (const tree of placed) paintTree(canvas, tree, leaves)
}

/** A fine morning: old oaks around a meadow in flower. */
function meadow() {
  const canvas = makeCanvas(WIDTH, HEIGHT, 11, -1)
  paintSky(canvas, {
    colours: ['#3f8fe0', '#78b8f0', '#b9dcf7', '#e4f2fb'],
    horizon: 0.46,
    cover: 0.5,
    lit: '#ffffff',
    shaded: '#b7c9dd',
  })
  // The light sits at x 216 on the top edge. It comes before the ridges, so that they cover
  // whatever part of it reaches down to them.
  shine(canvas.surface, 0.12 * WIDTH, 0, 900, rgb('#fff3c4'), 0.5)
  paintRidge(canvas, { y: 0.43, rise: 0.05, hills: 1.4, seed: 3, top: '#9dc0dc', foot: '#b8d3e0' })
  paintRidge(canvas, {
    y: 0.49,
    rise: 0.04,
    hills: 1.8,
    seed: 8,
    top: '#5c9a88',
    foot: '#74ab98',
    ragged: 20,
  })
  // This line is kept for the distant trees, which are painted only after the front ridge; painted
  // sooner, they would lose to that ridge whatever it overlaps.
  const far = paintRidge(canvas, {
    y: 0.55,
    rise: 0.02,
    hills: 2,
    seed: 21,
    top: '#2f6e3c',
    foot: '#5ea04c',
    ragged: 60,
  })
  const line = paintRidge(canvas, {
    y: 0.615,
    rise: 0.03,
    hills: 1.3,
    seed: 33,
    top: '#a9cf5b',
    foot: '#8dbd45',
  })
  const leaves = {
    colours: ['#0f3319', '#1d5523', '#3b802b', '#5f9f33'],
    bark: '#4a3322',
    barkLit: '#7b5a3a',
  }
  // These feet end 46 to 66 px below the far line. The spread swaps only the leaf colours and
  // keeps the bark of the front trees.
  wood(
    canvas,
    far,
    [
      [60, 250, 'round', 60],
      [390, 240, 'round', 50],
      [560, 220, 'round', 40],
      [820, 230, 'round', 40],
      [980, 210, 'round', 44],
      [1200, 240, 'round', 50],
      [1420, 230, 'round', 50],
      [1760, 260, 'round', 60],
    ],
    { ...leaves, colours: ['#1d4f2c', '#2d6b35', '#45863f', '#679b4a'] },
    '#2c5a2040',
  )
  // The grass has its place between the two woods: after the distant trees, and before the near
  // ones, whose shadows must fall on it.
  paintGrass(canvas, line, {
    far: ['#6f9f3c', '#95c14c', '#b4d763', '#cde37c'],
    near: ['#22591f', '#3f8428', '#6fae34', '#a2cf4d'],
    flowers: { colours: ['#e5483c', '#f2c230', '#ef7fae', '#e5483c', '#f39a2d'], share: 26, size: 1 },
  })
  wood(
    canvas,
    line,
    [
      [210, 470, 'round', 14],
      [745, 430, 'round', 12],
      [905, 70, 'bush', 6],
      [1085, 330, 'round', 2],
      [1230, 90, 'bush', 10],
      [1560, 500, 'round', 22],
      [420, 80, 'bush', 8],
      [1790, 110, 'bush', 16],
    ],
    leaves,
    '#1d4a1c99',
  )
  return canvas
}

/** The last sun between flat crowns, over dry grass. */
function sunset() {
  const canvas = makeCanvas(WIDTH, HEIGHT, 29, 1)
  paintSky(canvas, {
    colours: ['#e8785a', '#f7a566', '#ffcb8a', '#ffe3ae', '#fff0cc'],
    horizon: 0.5,
    cover: 0.46,
    lit: '#ffd9a0',
    shaded: '#c9687a',
    sun: { x: 0.545, y: 0.43, colour: '#ffd27a', size: 0.036, glow: 0.75 },
  })
  paintRidge(canvas, { y: 0.495, rise: 0.03, hills: 1.5, seed: 5, top: '#d98f62', foot: '#e3a468' })
  paintRidge(canvas, {
    y: 0.54,
    rise: 0.025,
    hills: 1.8,
    seed: 14,
    top: '#9a5a3c',
    foot: '#b97844',
    ragged: 26,
  })
  const line = paintRidge(canvas, {
    y: 0.61,
    rise: 0.03,
    hills: 1.2,
    seed: 40,
    top: '#d99a3c',
    foot: '#b87a2c',
  })
  const leaves = {
    colours: ['#2a1c14', '#47301a', '#74501f', '#bd8330'],
    bark: '#35201a',
    barkLit: '#a5622f',
  }
  // Negative offsets lift the feet to between 4 and 8 px above the line. The grass is painted
  // afterwards, so it lies in front of this row.
  wood(
    canvas,
    line,
    [
      [90, 250, 'flat', -10],
      [520, 230, 'flat', -12],
      [860, 200, 'flat', -14],
      [1230, 240, 'flat', -10],
      [1500, 210, 'flat', -12],
    ],
    { ...leaves, colours: ['#5a3524', '#7a4a2a', '#a06a34', '#cf9344'] },
    '#6b3a1a44',
  )
  paintGrass(canvas, line, {
    far: ['#a8702c', '#cf9638', '#e8b850', '#f6d27a'],
    near: ['#5a3416', '#85521d', '#b87a28', '#e6ac46'],
    flowers: { colours: ['#d8452e', '#f0a030'], share: 8, size: 0.9 },
  })
  wood(
    canvas,
    line,
    [
      [260, 450, 'flat', 18],
      [735, 420, 'flat', 12],
      [1120, 380, 'flat', 8],
      [930, 60, 'bush', 8],
      [480, 70, 'bush', 10],
      [1400, 80, 'bush', 12],
      [1640, 480, 'flat', 24],
    ],
    leaves,
    '#3a1c1299',
    0.8,
  )
  // A second light at the sun's own place, x 981 and y 516, painted last so that it spills over
  // the crowns too. Whoever moves the sun in paintSky has to move this with it.
  shine(canvas.surface, 0.545 * WIDTH, 0.43 * HEIGHT, 520, rgb('#ffb650'), 0.42)
  return canvas
}

/** Green hills one behind the other, with hedges and poplars. */
function hills() {
  const canvas = makeCanvas(WIDTH, HEIGHT, 47, 1)
  paintSky(canvas, {
    colours: ['#2f7fd0', '#62abea', '#a5d2f4', '#dceefa'],
    horizon: 0.42,
    cover: 0.56,
    lit: '#ffffff',
    shaded: '#a9bdd3',
  })
  paintRidge(canvas, { y: 0.37, rise: 0.05, hills: 1.3, seed: 2, top: '#8fb6d6', foot: '#a9c9dc' })
  paintRidge(canvas, { y: 0.42, rise: 0.05, hills: 1.6, seed: 9, top: '#7fae9a', foot: '#93bf8f' })
  // Farthest hill first, since the loop paints in this order. Each list needs four colours: the
  // ridge takes its top from the last and its foot from the second. `tall` is the typical tree
  // height in pixels, from which the gaps between trees follow as well.
  const steps: [y: number, seed: number, far: string[], tall: number][] = [
    [0.47, 17, ['#548f7c', '#66a18b', '#7cb39b', '#92c2a9'], 90],
    [0.535, 25, ['#a9b83e', '#cdcb4a', '#e2d85e', '#efe67e'], 150],
    [0.625, 38, ['#5f9a34', '#86bb41', '#a8d152', '#c3df6a'], 270],
  ]
  const leaves = {
    colours: ['#123f24', '#1e5c2b', '#357c31', '#5a9a3a'],
    bark: '#4a3524',
    barkLit: '#80603c',
  }
  // Each round finishes a hill with its grass and trees before the next begins, so a nearer hill
  // covers the feet of the trees behind it.
  for (const [n, [y, seed, far, tall]] of steps.entries()) {
    const line = paintRidge(canvas, {
      y,
      rise: 0.042,
      hills: 1.15 + 0.2 * n,
      seed,
      top: far[3]!,
      foot: far[1]!,
    })
    // Only the front hill, n = 2, gets flowers and a separate set of near colours; the two behind
    // it use their far colours throughout.
    paintGrass(canvas, line, {
      far,
      near: n < 2 ? far : ['#1f5a26', '#3b8330', '#66aa38', '#9fce50'],
      flowers:
        n < 2 ? undefined : { colours: ['#f2c230', '#f2c230', '#e86aa0', '#f0873a'], share: 18, size: 0.9 },
    })
    const along: [number, number, Tree['kind'], number][] = []
    // The gap is drawn anew at each step and runs from 0.55 to 2.45 times `tall`, so 49.5 to 220.5
    // px for the farthest hill. Squaring the random number favours short gaps, which makes groups
    // with a few wide openings.
    for (let x = 30 + 50 * n; x < WIDTH; x += tall * (0.55 + 1.9 * canvas.random() ** 2))
      along.push([
        x,
        tall * (0.75 + 0.5 * canvas.random()),
        canvas.random() < 0.3 ? 'poplar' : 'round',
        tall * 0.12 * canvas.random(),
      ])
    wood(canvas, line, along, leaves, '#1c4a2080')
  }
  return canvas
}

/** After sunset: firs against the last light, the moon, and lamps in a window. */
function dusk() {
  const canvas = makeCanvas(WIDTH, HEIGHT, 83, -1)
  paintSky(canvas, {
    colours: ['#3d4a96', '#6a6fc4', '#a596dd', '#e5b3d4', '#ffd3c4'],
    horizon: 0.5,
    cover: 0.45,
    lit: '#f6c2d6',
    shaded: '#7a74bd',
    sun: { x: 0.47, y: 0.2, colour: '#dfe3ff', size: 0.026, glow: 0.34 },
  })
  const { surface, random } = canvas
  // The stars are painted before the ridges, which hide any that come too low.
  for (let n = 0; n < 160; n++) {
    // The power crowds the stars towards the top: a random 0.5 gives about 0.099, or 119 px down,
    // where an even spread would give 180.
    const y = random() ** 1.6 * 0.3
    // Stars fade towards the horizon: the upper limit of the opacity is 0.9 at the top and 0.12 at
    // y = 0.3, so it stays above zero over the whole range.
    surface.fillStyle = css([255, 255, 255], (0.9 - 2.6 * y) * random())
    // Without a new path for each star, every fill would paint all the earlier stars again.
    surface.beginPath()
    surface.arc(random() * WIDTH, y * HEIGHT, 0.7 + 1.3 * random(), 0, 2 * Math.PI)
    surface.fill()
  }
  paintRidge(canvas, { y: 0.47, rise: 0.05, hills: 1.3, seed: 4, top: '#8b83c9', foot: '#a796cf' })
  paintRidge(canvas, {
    y: 0.53,
    rise: 0.03,
    hills: 1.7,
    seed: 12,
    top: '#3f4a7c',
    foot: '#4c5a84',
    ragged: 34,
  })
  const line = paintRidge(canvas, {
    y: 0.615,
    rise: 0.028,
    hills: 1.2,
    seed: 36,
    top: '#3f6a58',
    foot: '#2c5344',
  })
  const leaves = {
    colours: ['#0d2226', '#14343a', '#1f4c45', '#3a6e58'],
    bark: '#2a2028',
    barkLit: '#5a4248',
  }
  const firs: [number, number, Tree['kind'], number][] = []
  // Gaps of 46 to 126 px make a dense row. The feet lie between 2 px above the line and 8 px below
  // it.
  for (let x = 10; x < WIDTH; x += 46 + 80 * random())
    firs.push([x, 150 + 130 * random(), 'fir', -8 + 10 * random()])
  wood(canvas, line, firs, { ...leaves, colours: ['#1a3442', '#24464e', '#315c58', '#4d7a68'] }, '#10283040')
  paintGrass(canvas, line, {
    far: ['#2c5648', '#3d6e56', '#528566', '#6d9a72'],
    near: ['#0c2422', '#173a2f', '#27553c', '#43784c'],
    flowers: { colours: ['#a85c9c', '#c77aa8', '#d8a24c'], share: 20, size: 0.9 },
  })
  wood(
    canvas,
    line,
    [
      [160, 430, 'fir', 20],
      [330, 330, 'fir', 6],
      [690, 390, 'fir', 14],
      [1150, 420, 'fir', 20],
      [1260, 300, 'fir', 4],
      [1640, 460, 'fir', 26],
    ],
    leaves,
    '#081c1c99',
  )
  // Fireflies over the field.
  for (let n = 0; n < 70; n++) {
    // Between 768 and 1176 px down, which is below the front ridge's base height of 738. They come
    // after the trees, so their glow also falls on trunks and branches.
    const [x, y] = [random() * WIDTH, HEIGHT * (0.64 + 0.34 * random())]
    shine(surface, x, y, 12 + 16 * random(), rgb('#f3e27a'), 0.8)
  }
  return canvas
}

/**
 * The keys are the names that drawLandscapes returns, in this order.
 */
const scenes = { meadow, sunset, hills, dusk }

/** All four as JPEG, by name. */
export const drawLandscapes = () =>
  Object.entries(scenes).map(([name, draw]) => {
    // Every call paints the scene afresh, as each scene function makes its own canvas.
    const { surface } = draw()
    return [name, surface.canvas.toDataURL('image/jpeg', 0.74)] as const
  })
