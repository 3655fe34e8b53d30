/*
 * Turns the name of a cut and a colour into markup for up to three layers. The layers exist
 * because neck, clothes and face are painted between them, so one head of hair can pass behind the
 * shoulders and still fall over the forehead. The cuts are fixed shapes in the head's coordinates,
 * where the skull reaches up to -115 and 84 to either side; hair has to reach beyond that or skin
 * shows at the rim. Helpers add highlights, strands and rows of circles in tones derived from the
 * one colour.
 */
import { darker, lighter } from './colours.ts'

/** What is on a head, in three layers: behind the neck, over the clothes but behind the face, and over the face. */
export interface Layers {
  /**
   * Painted before everything else of the figure, so neck, clothes and face cover it. Left out, it
   * is undefined, which join turns into nothing.
   */
  back?: string
  /**
   * Painted after clothes and scarf but before ears and skin. It moves with the head and not with
   * the leaning body.
   */
  long?: string
  /**
   * Painted over the features, so its shapes must leave the face open. Earrings, a covering and
   * glasses still come on top.
   */
  front: string
}
/**
 * A cut knows nothing but the colour, so it cannot adapt to the jaw or to a covering.
 */
type Draw = (colour: string) => Layers

const fill = (d: string, colour: string, more = '') => `<path d="${d}" fill="${colour}"${more}/>`
/**
 * The curves are open, and without fill none SVG would fill them in black.
 */
const shine = (d: string, colour: string, width = 6) =>
  `<path d="${d}" fill="none" stroke="${lighter(colour, 0.45)}" stroke-opacity=".42" stroke-width="${width}" stroke-linecap="round"/>`
const strand = (d: string, colour: string) =>
  `<path d="${d}" fill="none" stroke="${darker(colour, 0.4)}" stroke-opacity=".55" stroke-width="5" stroke-linecap="round"/>`
/**
 * The group carries the colour, so overlapping circles merge into one mass without visible edges.
 */
const circles = (spots: [x: number, y: number, r: number][], colour: string) =>
  `<g fill="${colour}">${spots.map(([x, y, r]) => `<circle cx="${x}" cy="${y}" r="${r}"/>`).join('')}</g>`
/** Small arcs that tell curls from a cloud. */
const curls = (spots: [x: number, y: number][], colour: string) =>
  shine(
    spots
      .map(([x, y]) => `M${x - 11} ${y + 6}Q${x}${y < 0 ? y - 8 : `-${8 - y}`} ${x + 11} ${y + 6}`)
      .join(''),
    colour,
    5,
  )

/** Evenly spaced spots on an arc, from one angle to another (degrees, 0 = right, 90 = up). */
const arc = (n: number, from: number, to: number, rx: number, ry: number, cy: number, r: number) =>
  Array.from({ length: n }, (_, i): [number, number, number] => {
    // Dividing by n - 1 puts a spot on both ends, so n must be at least 2; with 1 it would be 0 /
    // 0. In arc(11, 8, 172, 92, 78, -50, 25) the step is 16.4 degrees and the sixth spot stands at
    // 90, which gives [0, -128, 25].
    const angle = ((from + ((to - from) * i) / (n - 1)) * Math.PI) / 180
    // The sine is subtracted because y grows downwards in SVG; that makes 90 degrees point up.
    return [Math.round(Math.cos(angle) * rx), Math.round(cy - Math.sin(angle) * ry), r]
  })

/** The hair close to the skull, from one ear over the top to the other. */
const CAP =
  'M-90 12C-96-52-78-126 0-126C78-126 96-52 90 12L82 22C82-12 78-34 66-52C40-74-40-74-66-52C-78-34-82-12-82 22Z'

/**
 * A front is typically one closed band: along the outside over the skull, then back along the
 * hairline. Moving the second half of such a path changes how much forehead shows.
 */
const cuts = {
  // Slightly transparent, so the skin shows through the short hair.
  buzz: colour => ({
    front: fill(CAP, colour, ' opacity=".86"'),
  }),
  // The thin sides go first at 60 per cent, and the solid top then covers their upper ends. Their
  // inner edges are those of CAP.
  fade: colour => ({
    front:
      fill(
        'M-90 12C-92-30-90-60-84-74L-66-52C-78-34-82-12-82 22ZM90 12C92-30 90-60 84-74L66-52C78-34 82-12 82 22Z',
        colour,
        ' opacity=".6"',
      ) +
      fill(
        'M-84-44C-94-104-50-132 4-132C62-132 96-100 84-36C80-52 74-62 64-66C30-76-34-76-64-64C-74-60-80-54-84-44Z',
        colour,
      ) +
      shine('M-42-98Q0-122 50-94M-50-80Q4-96 58-76', colour),
  }),
  // The parting is at the left, where the hairline rises to -78; from there the hair sweeps down
  // to -44 on the right, and the highlight follows it.
  side: colour => ({
    front:
      fill(
        'M-88 16C-100-60-74-128 4-128C84-128 100-58 88 22C86-8 82-26 70-44C30-36-10-52-44-78C-50-58-66-50-76-34C-80-18-82 0-82 18Z',
        colour,
      ) + shine('M-42-78Q14-106 72-72', colour, 7),
  }),
  // The sides end under the top piece, which rises to -152, that is 37 above the skull.
  quiff: colour => ({
    front:
      fill(
        'M-92 26C-96-20-96-50-90-84L-40-92C-66-62-76-20-80 22ZM90 26C94-10 96-40 95-72L56-78C76-50 80-10 82 24Z',
        colour,
      ) +
      fill(
        'M-90-62C-100-116-58-152 6-152C72-152 112-116 94-52C86-62 76-68 64-70C20-76-20-76-52-84C-66-80-78-72-90-62Z',
        colour,
      ) +
      shine('M-64-100Q6-146 76-108M-46-84Q12-118 74-88', colour),
  }),
  // The hairline has two bays: it rises to about -82 over the temples and comes down to about -72
  // in the middle.
  receding: colour => ({
    front:
      fill(
        'M-88 20C-98-54-80-124 0-124C80-124 98-54 88 20C84-16 80-48 66-66C52-84 40-86 26-78C10-70-12-70-28-80C-44-88-56-82-68-66C-80-48-84-14-88 20Z',
        colour,
      ) + shine('M-42-102Q4-116 46-100', colour),
  }),
  // The lower edge is a row of locks that hang to about -45 between gaps at -56.
  tousled: colour => ({
    front:
      fill(
        'M-90 22C-104-44-96-98-58-122C-40-140 0-144 30-134C74-128 104-84 90 24C86-2 84-18 78-32C66-30 58-46 54-56C44-42 24-40 14-56C4-42-18-38-28-56C-36-42-56-34-66-44C-78-30-84-4-84 20Z',
        colour,
      ) + shine('M-56-90Q-30-118 4-116M20-112Q56-104 68-74M-20-84Q0-96 22-90', colour),
  }),
  // The dome closes the surface first; the circles then roughen its edge, and the arcs have to
  // come last to be seen.
  crop: colour => ({
    front:
      fill('M-90 18L-90-50L-66-50C-76-30-82-8-82 16ZM90 18L90-50L66-50C76-30 82-8 82 16Z', colour) +
      fill('M-88-44C-92-110-50-128 0-128C50-128 92-110 88-44C60-66-60-66-88-44Z', colour) +
      circles([...arc(11, 8, 172, 92, 78, -50, 25), [-70, -62, 28], [70, -62, 28]], colour) +
      curls(
        [
          [-72, -70],
          [-54, -92],
          [-30, -108],
          [-2, -114],
          [26, -110],
          [50, -94],
          [72, -72],
        ],
        colour,
      ),
  }),
  // The cloud behind the head spans -48 to 228 degrees, which leaves 84 degrees open at the bottom
  // for the neck. Its top circle sits at -150 with radius 30, so it reaches -180. It keeps the
  // full colour, so back and front look like one mass.
  afro: colour => ({
    back: `<ellipse cy="-34" rx="134" ry="116" fill="${colour}"/>${circles(arc(19, -48, 228, 130, 116, -34, 30), colour)}`,
    front:
      fill(
        'M-88 0C-110-90-70-138 0-138C70-138 110-90 88 0C84-34 70-58 44-68C14-78-14-78-44-68C-70-58-84-34-88 0Z',
        colour,
      ) +
      circles([...arc(7, 32, 148, 74, 40, -50, 17)], colour) +
      curls(
        [
          [-104, -58],
          [-88, -92],
          [-62, -116],
          [-34, -132],
          [-2, -138],
          [30, -134],
          [60, -118],
          [86, -92],
          [104, -60],
        ],
        colour,
      ),
  }),
  // Needs no long layer, as the sides belong to the front and end near the chin. The back is
  // darker so that it recedes behind the neck.
  bob: colour => ({
    back: fill(
      'M-96-20C-110 40-104 92-100 118C-40 130 40 130 100 112C112 60 108 0 96-40C70-130-76-130-96-20Z',
      darker(colour, 0.28),
    ),
    front:
      fill(
        'M-64-92C-74-60-88-20-84 30C-84 70-76 100-66 112C-76 120-92 122-104 118C-114 60-112 0-108-50C-106-96-78-122-50-118C-30-140 40-138 72-106C108-70 106 20 100 112C88 116 74 112 66 104C78 70 84 30 80-4C30-24-30-56-64-92Z',
        colour,
      ) + shine('M-14-112Q66-86 84-10', colour),
  }),
  // The locks at the sides have to lie over the clothes but behind the face, hence the long layer;
  // the front then covers their upper ends.
  waves: colour => ({
    back: fill(
      'M-96-60C-108 0-100 70-92 120L92 120C104 60 108-10 96-60C70-140-70-140-96-60Z',
      darker(colour, 0.3),
    ),
    long:
      fill(
        'M-92-40C-120 20-112 60-122 90C-138 130-112 160-122 200C-122 232-60 238-40 212C-50 190-32 160-38 120C-50 90-80 60-84 10Z',
        colour,
      ) +
      fill(
        'M94-40C118 10 108 60 118 92C134 130 112 160 118 202C104 236 64 236 42 210C56 180 34 150 44 110C56 80 82 60 84 10Z',
        colour,
      ) +
      strand('M-82 40Q-96 110-84 190M82 50Q94 110 76 196', colour),
    front:
      fill(
        'M22-106C4-70-70-50-84 6C-90 30-100 20-100-10C-108-70-84-132-24-130C0-130 14-124 22-120C70-130 104-90 102-30C102 10 96 30 88 20C84-30 40-60 22-106Z',
        colour,
      ) + shine('M-28-102Q-80-76-92 4M52-92Q82-60 84 10', colour, 7),
  }),
  // The longest hair: the right side ends at 274, which at scale 1 is 306 + 274 = 580 in the
  // figure, below the shoulder line. The parting opens in the middle at -100.
  straight: colour => ({
    back: fill(
      'M-98-50C-106 10-100 80-92 140L92 140C102 80 108 10 98-50C70-130-70-130-98-50Z',
      darker(colour, 0.3),
    ),
    long:
      fill(
        'M-88-50C-106 30-132 120-128 200C-124 240-100 256-70 268C-44 240-40 200-46 160C-52 110-82 70-86 6Z',
        colour,
      ) +
      fill(
        'M88-50C104 30 124 120 122 200C118 246 92 266 62 274C40 240 40 200 46 160C54 110 82 70 86 6Z',
        colour,
      ) +
      strand(
        'M-82 60C-98 130-94 190-80 226M80 60C92 130 92 190 78 234M-64 100C-70 150-66 180-62 196M62 100C68 150 66 180 60 206',
        colour,
      ),
    front:
      fill(
        'M0-100C-16-70-60-30-84 14C-92 30-104 10-102-24C-108-80-76-128-36-126C-20-126-8-122 0-118C10-124 24-126 40-124C84-120 108-80 102-20C104 14 92 34 84 18C72-30 20-66 0-100Z',
        colour,
      ) + shine('M-34-100Q-84-70-92 18M48-98Q90-64 94 24', colour, 6.5),
  }),
  // The knot is behind the head, from -180 to -104, and the cap hides its lower part. Its
  // highlight is the last line of the front, so both must be moved together.
  bun: colour => ({
    back: `<ellipse cx="4" cy="-142" rx="44" ry="38" fill="${darker(colour, 0.12)}"/>`,
    front:
      fill(
        'M-88 8C-100-60-76-128 0-128C76-128 100-60 88 8C82-24 74-46 58-62C30-82-30-82-58-62C-74-46-82-24-88 8Z',
        colour,
      ) +
      shine('M-70-56Q-50-108 0-120Q50-108 70-56M-34-78Q-20-108 0-118Q20-108 34-78', colour, 4.5) +
      shine('M-22-154Q4-174 30-152', colour),
  }),
  // The tail hangs on the right and begins at x = 60, behind the head, so no gap opens when it is
  // covered. The small second shape of the front is a loose lock at the left temple.
  ponytail: colour => ({
    back: fill(
      'M60-100C130-110 150-30 132 50C124 110 140 150 116 200C90 190 84 130 88 80C92 20 80-40 60-60Z',
      darker(colour, 0.14),
    ),
    front:
      fill(
        'M-88 10C-102-60-74-128 2-128C80-128 102-60 88 10C84-30 70-52 48-66C20-66-30-74-56-56C-74-44-82-20-88 10Z',
        colour,
      ) +
      fill('M-62-58C-76-30-92-4-88 44C-78 30-78 0-58-40Z', colour) +
      shine('M-68-50Q-40-104 40-114M-46-66Q0-96 64-82', colour, 5),
  }),
  pixie: colour => ({
    front:
      fill(
        'M-90 26C-104-50-86-130 4-132C92-132 104-50 90 30C84 20 80-4 76-26C40-22-16-34-52-70C-48-44-62-30-72-20C-76 0-82 20-90 26Z',
        colour,
      ) + shine('M-50-84Q6-124 70-70M-20-70Q24-92 72-48', colour, 6),
  }),
  // The fringe ends at about -49 in the middle, just above the brows at -38, so a longer one would
  // cover them. The sides run down to 146 within the front.
  fringe: colour => ({
    back: fill(
      'M-98-50C-108 20-106 90-104 150C-60 166 60 166 104 148C108 90 110 20 98-50C70-134-70-134-98-50Z',
      darker(colour, 0.28),
    ),
    front:
      fill(
        'M-102 0C-108-80-74-132 0-132C74-132 108-80 102 0C106 60 106 110 104 146C92 154 78 152 70 144C82 90 86 40 80-28C60-56-60-56-80-28C-86 40-82 90-70 144C-78 152-92 154-104 146C-106 110-106 60-102 0Z',
        colour,
      ) +
      shine('M-66-84Q0-116 66-82', colour, 7) +
      strand('M-28-74Q-30-60-34-52M6-76Q6-62 4-52M38-74Q42-62 44-52', colour),
  }),
  // The nine circles of the back go from 180 to 360 degrees, the lower half of the arc, and form a
  // rounded hem with its lowest centre at 96 + 50 = 146. The curls from y = 20 down belong to the
  // front but lie on the circles of the long layer.
  ringlets: colour => ({
    back: `<g fill="${darker(colour, 0.22)}"><path d="M-100-50L-104 110Q0 150 104 110L100-50Z"/></g>${circles(arc(9, 180, 360, 104, 50, 96, 24), darker(colour, 0.22))}`,
    long: circles(
      [
        [-104, -20, 26],
        [-114, 16, 26],
        [-108, 52, 27],
        [-116, 88, 26],
        [-104, 122, 26],
        [-84, 146, 22],
        [-88, 40, 18],
        [-86, 100, 22],
        [104, -20, 26],
        [114, 16, 26],
        [108, 52, 27],
        [116, 88, 26],
        [104, 122, 26],
        [84, 146, 22],
        [88, 40, 18],
        [86, 100, 22],
      ],
      colour,
    ),
    front:
      fill(
        'M-100-10C-110-90-70-132 0-132C70-132 110-90 100-10C92-36 60-60 12-92C-30-66-80-50-100-10Z',
        colour,
      ) +
      circles(
        [...arc(9, 14, 166, 92, 82, -44, 24), [-80, -30, 18], [82, -28, 18], [-52, -60, 16], [56, -56, 16]],
        colour,
      ) +
      curls(
        [
          [-78, -66],
          [-52, -96],
          [-18, -112],
          [20, -112],
          [54, -94],
          [80, -62],
          [-108, 20],
          [-106, 66],
          [-104, 112],
          [108, 20],
          [106, 66],
          [104, 112],
        ],
        colour,
      ),
  }),
  // Nine beads a side, shrinking and swinging by 5 at every second one: the right braid starts at
  // (94, 40) with radius 17 and ends at (82, 216) with 11.4. The steps of 22 are small enough for
  // neighbours to overlap, and eight short strokes mark the joints.
  braids: colour => ({
    back: fill('M-92-30C-100 30-94 60-80 90L80 90C94 60 100 30 92-30Z', darker(colour, 0.28)),
    long:
      circles(
        [-1, 1].flatMap(side =>
          Array.from({ length: 9 }, (_, i): [number, number, number] => [
            side * (94 + (i % 2) * 5 - i * 1.5),
            40 + i * 22,
            17 - i * 0.7,
          ]),
        ),
        colour,
      ) +
      shine(
        [-1, 1]
          .map(side =>
            Array.from({ length: 8 }, (_, i) => `M${side * (84 - i)} ${44 + i * 22}l${side * 16} 10`).join(
              '',
            ),
          )
          .join(''),
        colour,
        3.5,
      ),
    front:
      fill(
        'M0-112C-14-76-66-50-80-8C-84 20-84 40-90 50C-104 40-106 0-102-30C-104-90-60-130 0-130C60-130 104-90 102-30C106 0 104 40 90 50C84 40 84 20 80-8C66-50 14-76 0-112Z',
        colour,
      ) + shine('M-12-104Q-66-80-88-10M12-104Q66-80 88-10', colour, 4.5),
  }),
} satisfies Record<string, Draw>

/** Cuts that fall over the ears. */
export const overEars: CutName[] = ['bob', 'waves', 'straight', 'fringe', 'ringlets']

/**
 * Follows the keys of cuts. A new cut that hides the ears must also be added to overEars, or
 * figure paints ears over its long layer.
 */
export type CutName = keyof typeof cuts
/**
 * Keeps the order in which the cuts are written, so inserting one shifts the positions of those
 * after it. The cast is needed because Object.keys returns plain strings.
 */
export const cutNames = Object.keys(cuts) as CutName[]
export const hair = (cut: CutName, colour: string): Layers => cuts[cut](colour)
