/*
 * Draws a head without its hair, in coordinates centred between the eyes. outline gives bare path
 * data rather than an element, because the same shape serves as skin, as clip and as the shadow on
 * the neck. features joins the small shapes in painting order, with colours mixed from the skin so
 * that they suit every base and shade.
 */
import { darker, mix } from './colours.ts'
import type { Looks } from './looks.ts'

// A head is drawn around (0, 0) between the eyes: 168 wide, 230 high.

/** The outline of a face; `jaw` tells how wide it stays towards the chin. */
export function outline(jaw: number): string {
  // Half the width at the jaw. A jaw of 1 gives 84, as wide as the temples, and 0.5 gives 42; the
  // top at -115, the chin at 115 and the temples stay put.
  const j = 84 * jaw
  return `M0-115C52-115 84-80 84-22C84 14 ${j + 14} 56 ${j} 76C${j - 16} 102 26 115 0 115C-26 115 ${16 - j} 102 ${-j} 76C${-j - 14} 56-84 14-84-22C-84-80-52-115 0-115Z`
}

/**
 * One ear drawn twice, mirrored by a negative scale. It starts at x = 72, inside the face, so it
 * has to be painted before the skin, which hides the inner part.
 */
export const ears = ({ skin: [base, shade] }: Looks) =>
  [-1, 1]
    .map(
      side => `<g transform="scale(${side} 1)"><ellipse cx="86" cy="16" rx="14" ry="22" fill="${base}"/>
<path d="M86 4Q95 10 88 27" fill="none" stroke="${shade}" stroke-width="4" stroke-linecap="round"/></g>`,
    )
    .join('')

const line = (d: string, colour: string, width: number, more = '') =>
  `<path d="${d}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"${more}/>`

/** Eyes, brows, nose and mouth: the same small shapes for everybody. */
export function features(looks: Looks): string {
  const { skin, lashes, age, gaze, freckles, smile, beard } = looks
  const [base, shade] = skin
  const ink = '#2E1A1F'
  const crease = mix(base, shade, 0.85)
  // Hair that has turned grey gets clearly darker brows, which would otherwise fade.
  const brow = looks.hair === looks.grey ? darker(looks.hair, 0.25) : darker(looks.hair, 0.12)
  const eye = (side: number) => {
    // Eyes move with the gaze but brows do not: a gaze of 1 puts the eyes at -32 and 40.
    const x = side * 36 + gaze * 4
    const lid = lashes
      ? line(`M${x - 13}-7Q${x}-18 ${x + 13}-7`, ink, 4.5) +
        line(side < 0 ? `M${x - 13}-7L${x - 19}-11` : `M${x + 13}-7L${x + 19}-11`, ink, 4)
      : line(`M${x - 13}-14Q${x}-21 ${x + 13}-14`, crease, 4)
    return `${lid}<ellipse cx="${x}" cy="1" rx="8" ry="10" fill="${ink}"/><circle cx="${x + 3}" cy="-3" r="2.8" fill="#fff"/>
${line(`M${side * 40 - 20}-32Q${side * 40 - side * 2}-44 ${side * 40 + 20}-32`, brow, 6.2)}`
  }
  // A gaze of exactly 0 counts as right, so the nose always points to a side.
  const turn = gaze < 0 ? -1 : 1
  const nose = line(
    `M${turn * 2} 18Q${turn * 13} 34 ${turn * 8} 40Q0 45 ${turn * -9} 39`,
    mix(base, shade, 0.95),
    5,
  )
  const spots = freckles
    ? [-1, 1]
        .map(side =>
          [
            [38, 24],
            [48, 30],
            [30, 31],
            [40, 37],
            [54, 21],
          ]
            .map(([x, y]) => `<circle cx="${side * x!}" cy="${y}" r="2.4" fill="${shade}" opacity=".75"/>`)
            .join(''),
        )
        .join('')
    : ''
  const fold = mix(base, shade, 0.7)
  // Up to 42 there are no lines, up to 52 one beside each eye, and above that more at eyes, mouth
  // and forehead. The folds at the mouth are left out where a beard covers the cheeks; a moustache
  // does not.
  const years =
    age > 52
      ? [-1, 1]
          .map(side => line(`M${side * 66} 1l${side * 12}-1M${side * 65} 10l${side * 10} 6`, fold, 3.5))
          .join('') +
        (beard && beard !== 'moustache' ? '' : line('M-42 52Q-50 64-44 78M42 52Q50 64 44 78', fold, 3.5)) +
        line('M-28-66Q0-71 26-66', fold, 3.5)
      : age > 42
        ? [-1, 1].map(side => line(`M${side * 66} 2l${side * 11}-1`, fold, 3.5)).join('')
        : ''
  return eye(-1) + eye(1) + nose + spots + years + mouth(smile, lipOf(looks))
}

const lipOf = ({ skin: [, shade], lashes }: Looks) => mix(lashes ? '#C04C5E' : '#B9515A', shade, 0.35)

/**
 * A soft smile sinks to about 65 in the middle, a warm one to 69. Any other value gives the open
 * mouth, where the lip comes last to cover the upper edge of the teeth.
 */
function mouth(smile: Looks['smile'], lip: string): string {
  if (smile === 'soft') return line('M-22 60Q1 72 24 58', lip, 6.5)
  if (smile === 'warm') return line('M-27 57Q0 81 27 57', lip, 7)
  return `<path d="M-30 60Q0 67 30 57Q27 91 1 91Q-23 91-30 60Z" fill="#7A2636"/>
<path d="M-27 61Q0 68 28 58.500Q27 66 24 70Q0 77-23 71.500Q-26 67-27 61Z" fill="#fff"/>
${line('M-32 59.500Q0 67 32 56.500', lip, 5)}`
}
