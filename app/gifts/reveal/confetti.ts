/**
 * Builds the pieces of a confetti shower from their index alone, without chance. Shapes, ways,
 * colours and speeds repeat in cycles of different lengths, which keeps neighbours unlike each
 * other.
 */
const SHAPES = ['♥', '✦', '★', 'dot', 'square'] as const
/**
 * The first pink stands here twice, so it colours 10 of the 30 pieces.
 */
const COLOURS = ['#ec1380', '#d9116a', '#FFD700', '#ec1380', '#ffffff', '#FFB3D9']
const WAYS = ['left', 'right', 'down']
/**
 * The last piece sits at 29 * 3.1 = 89.9, just below the 90 where positions start again from the
 * left.
 */
const COUNT = 30

/** A shower over the whole width, the same each time. */
export const confetti = Array.from({ length: COUNT }, (_, i) => ({
  shape: SHAPES[i % SHAPES.length]!,
  way: WAYS[i % WAYS.length]!,
  style: {
    left: `${5 + ((i * 3.1) % 90)}%`,
    color: COLOURS[i % COLOURS.length]!,
    animationDuration: `${1.8 + (i % 5) * 0.3}s`,
    animationDelay: `${i * 0.08}s`,
    '--spin': i % 2 ? '-540deg' : '720deg',
  },
}))
