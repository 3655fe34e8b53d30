/*
 * Paints trees, their shadows and meadows onto a canvas with many small strokes. paintTree() draws
 * the trunk, then the balls of leaves that crown() lays out; paintGrass() works row by row from
 * the back to the front and sets each row's flowers on top. Light follows the canvas's `side`. All
 * but the shadows draw from the canvas's one random sequence, so an added call or a changed order
 * alters everything painted after it. paintTree() paints no shadow: a caller calls paintShadow()
 * first if the tree is to stand over it.
 */
import { layered } from './noise.ts'
import { between, type Canvas, type Colour, css, onScale, rgb } from './paint.ts'

export interface Tree {
  /** Middle of its foot and its height, in pixels. */
  x: number
  /**
   * The foot's place; y grows downwards, so the crown lies at smaller values.
   */
  y: number
  tall: number
  kind: 'round' | 'flat' | 'fir' | 'poplar' | 'bush'
}
/**
 * `colours` needs two entries or more, because onScale() mixes neighbours, and each has to be
 * written as #rrggbb for rgb().
 */
export interface Leaves {
  /** From the shade to the light. */
  colours: string[]
  bark: string
  barkLit: string
}

function paintTrunk(
  { surface, random, side }: Canvas,
  { x, y, tall, kind }: Tree,
  { bark, barkLit }: Leaves,
) {
  if (kind === 'bush') return
  const wide = tall * (kind === 'poplar' ? 0.025 : 0.045)
  const top = y - tall * (kind === 'flat' ? 0.75 : 0.6)
  const lean = (random() - 0.5) * 0.08 * tall
  // Twice the same shape: the whole trunk in bark, then a strip of 0.4 of its width moved towards
  // the sun. A round tree 200 high has wide = 9, so its foot is 27 across, its top 5.4, and the
  // strip is moved by 3.15.
  for (const [colour, shift, share] of [
    [bark, 0, 1],
    [barkLit, 0.35 * wide * side, 0.4],
  ] as const) {
    surface.fillStyle = colour
    surface.beginPath()
    surface.moveTo(x + shift - 1.5 * wide * share, y + 3)
    surface.quadraticCurveTo(
      x + shift - 0.7 * wide * share,
      y - 0.15 * tall,
      x + lean + shift - 0.3 * wide * share,
      top,
    )
    surface.lineTo(x + lean + shift + 0.3 * wide * share, top)
    surface.quadraticCurveTo(
      x + shift + 0.7 * wide * share,
      y - 0.15 * tall,
      x + shift + 1.5 * wide * share,
      y + 3,
    )
    surface.fill()
  }
  if (kind !== 'round' && kind !== 'flat') return
  surface.strokeStyle = bark
  surface.lineCap = 'round'
  // Boughs leave the trunk from `fork` upwards and all end at the height `end`, inside the crown.
  // The higher one starts, the shorter and thinner it is.
  const [fork, end] = kind === 'flat' ? [0.42, 0.84] : [0.28, 0.6]
  for (const [reach, late] of [
    [-0.3, 0],
    [0.27, 0.05],
    [-0.14, 0.14],
    [0.12, 0.18],
  ] as const) {
    const from = y - (fork + late) * tall
    surface.lineWidth = wide * (0.75 - 1.6 * late)
    surface.beginPath()
    surface.moveTo(x + lean * (fork + late), from)
    surface.quadraticCurveTo(x + 0.7 * reach * tall, from - 0.1 * tall, x + reach * tall, y - end * tall)
    surface.stroke()
  }
}

/** Balls of leaves that make a crown: place and size as shares of the tree's height, from its foot. */
function crown({ kind }: Tree, random: () => number): [x: number, y: number, r: number, flat: number][] {
  const balls: [number, number, number, number][] = []
  if (kind === 'fir')
    for (let n = 0; n < 24; n++) {
      // Three balls on each of 24 levels, narrower and smaller towards the tip: the radius falls
      // from 0.122 to about 0.017.
      const up = n / 24
      for (const way of [-1, 0, 1])
        balls.push([
          way * 0.16 * (1 - up) * (0.8 + 0.4 * random()),
          0.12 + 0.86 * up,
          0.012 + 0.11 * (1 - up),
          0.5,
        ])
    }
  else if (kind === 'poplar')
    for (let n = 0; n < 12; n++) {
      const up = n / 11
      // Slimmer at both ends: the radius is 0.073 at the foot, 0.12 a little below the middle and
      // 0.054 at the top.
      balls.push([
        (random() - 0.5) * 0.05,
        0.16 + 0.76 * up,
        0.045 + 0.075 * Math.sin(Math.PI * (0.12 + 0.84 * up)),
        1.3,
      ])
    }
  else if (kind === 'flat')
    for (let n = 0; n < 16; n++) {
      const across = (n / 15) * 2 - 1
      balls.push([0.42 * across + 0.04 * random(), 0.8 + 0.12 * (1 - across * across) * random(), 0.12, 0.55])
    }
  else if (kind === 'bush')
    for (let n = 0; n < 7; n++) balls.push([0.9 * (random() - 0.5), 0.25 + 0.3 * random(), 0.3, 0.85])
  else
    for (let n = 0; n < 24; n++) {
      // Boughs of different length: no crown is a ball.
      const turn = n * 2.4
      // The outer boughs come first and the inner ones are painted over them: the root falls from
      // 1 to about 0.2.
      const out = Math.sqrt((24 - n) / 24) * (0.72 + 0.5 * random())
      balls.push([
        0.33 * out * Math.cos(turn),
        0.62 + 0.25 * out * Math.sin(turn),
        0.085 + 0.06 * random(),
        0.85,
      ])
    }
  // The lowest balls come first, so that higher ones overlap them.
  return kind === 'fir' || kind === 'poplar' ? balls.sort((a, b) => a[1] - b[1]) : balls
}

/** A tree of some thousand dabs, each as light as its place on the crown. */
export function paintTree(canvas: Canvas, tree: Tree, leaves: Leaves) {
  const { surface, random, side, noise } = canvas
  const { x, y, tall } = tree
  paintTrunk(canvas, tree, leaves)
  const scale = leaves.colours.map(rgb)
  // Below a height of about 153 the dabs stop shrinking, so small trees are made of fewer of them.
  const dab = Math.max(1.3, tall * 0.0085)
  const balls = crown(tree, random)
  for (const [bx, by, r, flat] of balls) {
    const dabs: [x: number, y: number, light: number][] = []
    const [cx, cy, radius] = [x + bx * tall, y - by * tall, r * tall]
    // A dark ground, a little smaller than the ball, so that gaps between the dabs show shade and
    // not the sky.
    surface.fillStyle = css(scale[0]!, 0.92)
    surface.beginPath()
    surface.ellipse(cx, cy, radius * 0.86, radius * flat * 0.86, 0, 0, 2 * Math.PI)
    surface.fill()
    // As many dabs as the ball's area asks for: with a radius of 40, dabs of 3.4 and flat 0.85
    // that makes 176.
    const count = Math.round((radius / dab) ** 2 * flat * 1.5)
    for (let n = 0; n < count; n++) {
      // The root spreads the dabs evenly over the disc; without it they would crowd in the middle.
      // The factor 1.08 lets some stick out past the rim, where `deep` would be the root of a
      // negative number without its lower limit of 0.
      const [turn, out] = [random() * 2 * Math.PI, Math.sqrt(random()) * 1.08]
      const [u, v] = [out * Math.cos(turn), out * Math.sin(turn)]
      const deep = Math.sqrt(Math.max(0, 1 - u * u - v * v))
      // The ball's own roundness, and the whole crown's.
      const ball = 0.42 * u * side - 0.62 * v + 0.3 * deep
      const whole = 0.9 * (by - (tree.kind === 'bush' ? 0.4 : 0.62)) + 0.7 * bx * side
      const patch = layered(noise, (cx + u * radius) / 22, (cy + v * radius) / 22, 2) - 0.5
      dabs.push([cx + u * radius, cy + v * radius * flat, 0.36 + 0.6 * ball + 0.7 * whole + 0.4 * patch])
    }
    // From dark to light, so that lit leaves lie on top.
    for (const [dx, dy, light] of dabs.sort((a, b) => a[2] - b[2])) {
      surface.fillStyle = css(onScale(scale, light + (random() - 0.5) * 0.2), 0.9)
      surface.beginPath()
      surface.ellipse(dx, dy, dab * (0.7 + random()), dab * 0.62, random() * Math.PI, 0, 2 * Math.PI)
      surface.fill()
    }
  }
}

/** The soft dark place under a tree, away from the sun. */
export function paintShadow({ surface, side }: Canvas, { x, y, tall }: Tree, colour: string, long = 0.5) {
  surface.save()
  surface.translate(x - side * long * 0.5 * tall, y + 0.012 * tall)
  // Squashes the round gradient into a flat ellipse on the ground. The rectangle reaches only
  // `tall` to each side, so a `long` above 1 would be cut off.
  surface.scale(1, 0.11)
  const dark = surface.createRadialGradient(0, 0, 0, 0, 0, tall * long)
  dark.addColorStop(0, colour)
  // The same colour without opacity. `colour` has to start with #rrggbb; digits for its opacity
  // may follow.
  dark.addColorStop(1, css(rgb(colour.slice(0, 7)), 0))
  surface.fillStyle = dark
  surface.fillRect(-tall, -tall, 2 * tall, 2 * tall)
  surface.restore()
}

export interface Grass {
  /** Blades from the shade to the light, far away and near. */
  far: string[]
  near: string[]
  /** Flowers, by colour: how many of a thousand blades bear one. */
  flowers?: { colours: string[]; share: number; size: number }
}

/** A meadow from `line` down to the lower edge, blade by blade, larger the nearer it is. */
export function paintGrass(canvas: Canvas, line: (x: number) => number, grass: Grass) {
  const { surface, width, height, random, noise, side } = canvas
  const [far, near] = [grass.far.map(rgb), grass.near.map(rgb)]
  // The highest of 60 points on the line. Rows start there, and blades that would stand above the
  // line are skipped.
  const first = Math.min(...Array.from({ length: 60 }, (_, n) => line((n / 59) * width)))
  surface.lineCap = 'round'
  const flowers: [x: number, y: number, size: number, colour: string][] = []
  let y = first
  // Blades rooted below the lower edge still reach into the picture, so the rows go on for another
  // 60 pixels.
  while (y < height + 60) {
    const near01 = Math.max(0, (y - first) / (height - first))
    // A quarter of the way down, rows lie about 3.35 apart and blades are 10.75 tall; at the lower
    // edge it is 10.1 and 65.
    const step = 1.1 + 9 * near01
    const tall = 3 + 62 * near01 ** 1.5
    for (let x = -10 * random(); x < width + 10; x += (1.5 + 3.2 * near01) * (0.6 + 0.8 * random())) {
      if (y < line(x) + 1) continue
      // Patches lie flat in the distance.
      const patch = layered(noise, x / (60 + 240 * near01) + 3, y / (10 + 90 * near01), 3)
      const slope = (line(x + 20) - line(x - 20)) / 40
      const light = (patch - 0.5) * 1.7 + 0.55 - 1.6 * side * slope * (1 - near01) + (random() - 0.5) * 0.5
      const colour: Colour = between(onScale(far, light), onScale(near, light), near01 * 1.3)
      const [bend, up] = [(random() - 0.4) * 0.6 * tall, tall * (0.6 + 0.6 * random())]
      surface.strokeStyle = css(colour, 0.95)
      surface.lineWidth = 1 + 2.6 * near01
      surface.beginPath()
      surface.moveTo(x, y + 0.3 * up)
      surface.quadraticCurveTo(x + 0.15 * bend, y - 0.4 * up, x + bend, y - 0.7 * up)
      surface.stroke()
      const given = grass.flowers
      // Flowers grow in patches. With a share of 20, about 6 of a thousand blades bear one where
      // the noise is at most 0.45, and 41 where it is 0.65. Without flowers no random number is
      // drawn here.
      if (
        !given ||
        random() * 1000 >
          given.share * (0.3 + 2.2 * Math.max(0, layered(noise, x / 130 + 50, y / 50, 2) - 0.45) * 4)
      )
        continue
      const kinds = given.colours
      // Slow noise chooses the colour, so neighbours mostly match, and the random part mixes in
      // the next one. With three colours and noise 0.5 the sum lies between 3.3 and 4.7, which
      // gives the first or the second.
      const kind =
        kinds[
          Math.floor(layered(noise, x / 260 + 9, y / 160, 2) * 2.2 * kinds.length + random() * 1.4) %
            kinds.length
        ]!
      flowers.push([
        x + bend,
        y - 0.75 * up,
        (1.1 + 5.6 * near01) * given.size * (0.75 + 0.5 * random()),
        kind,
      ])
    }
    y += step * (0.8 + 0.4 * random())
    // What stands behind is covered by the next rows of blades.
    for (const flower of flowers.splice(0)) paintFlower(canvas, ...flower)
  }
}

function paintFlower({ surface, random }: Canvas, x: number, y: number, size: number, colour: string) {
  // Small flowers are a single dab in the middle, without a heart.
  const petals = size > 3 ? 5 : 1
  const [base, turn] = [rgb(colour), random() * Math.PI]
  for (let n = 0; n < petals; n++) {
    const way = turn + (n / petals) * 2 * Math.PI
    // Every second petal is slightly darker, so that they stand apart.
    surface.fillStyle = css(between(base, n % 2 ? [60, 20, 20] : base, 0.14))
    surface.beginPath()
    const out = petals > 1 ? 0.55 * size : 0
    surface.ellipse(
      x + out * Math.cos(way),
      y + 0.7 * out * Math.sin(way),
      0.62 * size,
      0.46 * size,
      way,
      0,
      2 * Math.PI,
    )
    surface.fill()
  }
  if (petals === 1) return
  surface.fillStyle = css(between(base, [70, 40, 10], 0.6))
  surface.beginPath()
  surface.ellipse(x, y, 0.3 * size, 0.24 * size, 0, 0, 2 * Math.PI)
  surface.fill()
}
