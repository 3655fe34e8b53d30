/*
 * Builds the SVG markup for what a figure shows below the head. Two fixed halves of a body outline
 * are joined to a neckline by cut, and most garments fill that outline and paint details over it.
 * Markup that comes later covers what came before, so the neck goes first and shows through the
 * neckline, and shade and scarf follow the garment. The clip shapes are the same for everybody, so
 * figures in one picture can share their ids.
 */
import { darker, lighter } from './colours.ts'
import type { Looks, Scene } from './looks.ts'

// Shoulders are drawn around x = 0, with the pit of the neck at y = 490.

const RIGHT = 'C70 524 104 538 150 553C214 573 240 604 255 662C268 712 276 762 278 840L286 1020'
/**
 * Runs along the hem from where RIGHT ends, climbs the left side as its mirror image and stops at
 * -60 484, the point where cut begins.
 */
const LEFT = 'L-286 1020L-278 840C-276 762-268 712-255 662C-240 604-214 573-150 553C-104 538-70 524-60 484'
/** From the left of the neck along a neckline to the right, then around the body. */
const cut = (neckline: string) => `M-60 484${neckline}${RIGHT}${LEFT}Z`

const fill = (d: string, colour: string, more = '') => `<path d="${d}" fill="${colour}"${more}/>`
const line = (d: string, colour: string, width = 6, opacity = 0.35) =>
  `<path d="${d}" fill="none" stroke="${colour}" stroke-opacity="${opacity}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`

/**
 * The shadow under the chin is the face outline again, moved 21 down and clipped to the neck. The
 * neck leans with the body but the head does not, so place has to undo the lean first.
 */
export const neck = ({ skin: [base, shade] }: Looks, face: string, place: string) => `
<path id="neck" d="M-52 380L-58 484C-70 530-110 545-150 560L-60 660L60 660L150 560C110 545 70 530 58 484L52 380Z" fill="${base}"/>
<clipPath id="throat"><use href="#neck"/></clipPath>
<g clip-path="url(#throat)"><g transform="${place}"><path d="${face}" transform="translate(-2 21)" fill="${shade}"/></g></g>`

/**
 * A neckline carries on from -60 484 and must lead to 60 484, where RIGHT takes over. The curve of
 * tee aims at 566 but is lowest at (484 + 2 * 566 + 484) / 4 = 525.
 */
const NECKLINES = {
  tee: 'Q0 566 60 484',
  deep: 'L0 628L60 484',
  straps: '',
}

type Wear = (scene: Scene, looks: Looks) => string

const tee: Wear = ({ cloth }) =>
  fill(cut(NECKLINES.tee), cloth) + line('M-62 488Q0 572 62 488', darker(cloth, 0.5), 5)

export const clothes = {
  tee,
  stripes: ({ cloth, second }) => {
    // Ends move down by 52 and control points by 50, so stripes flatten towards the hem: the
    // control point is 29 below the middle of the ends at first, 13 at last.
    const stripes = Array.from(
      { length: 9 },
      (_, i) => `M-290 ${574 + i * 52}Q0 ${612 + i * 50} 290 ${592 + i * 52}`,
    ).join('')
    return `${fill(cut(NECKLINES.tee), cloth)}<clipPath id="shirt"><path d="${cut(NECKLINES.tee)}"/></clipPath>
<path clip-path="url(#shirt)" d="${stripes}" fill="none" stroke="${second}" stroke-width="15"/>`
  },
  deep: ({ cloth }) =>
    fill(cut(NECKLINES.deep), cloth) + line('M-62 488L0 634L62 488', darker(cloth, 0.55), 7, 0.3),
  // Does not use cut: the cloth starts at 452, higher up the neck, and closes from the end of LEFT
  // back to that edge.
  roll: ({ cloth }) =>
    fill(`M-62 452Q0 486 62 452L64 494${RIGHT}${LEFT}Z`, cloth) +
    line('M-62 452Q0 486 62 452', lighter(cloth, 0.5), 5, 0.7) +
    line('M-70 524Q0 566 72 526', darker(cloth, 0.5)),
  // The V is made shallower by replacing text, so 628 must stay in the deep neckline; otherwise
  // the replacement silently does nothing.
  shirt: ({ cloth }) =>
    fill(cut(NECKLINES.deep.replace('628', '592')), cloth) +
    fill('M-60 480L-104 528L-48 626L-4 588ZM60 480L104 528L52 626L4 588Z', lighter(cloth, 0.3)) +
    line('M0 604L8 1020', darker(cloth, 0.6), 6, 0.28) +
    `<g fill="${darker(cloth, 0.38)}"><circle cx="2" cy="672" r="8"/><circle cx="3" cy="766" r="8"/></g>`,
  // The panel in the second colour lies under both halves and is wider than the gap between them.
  // The halves repeat the numbers of LEFT and RIGHT, so a change there is needed here too.
  blazer: ({ cloth, second }) => {
    const lapel = lighter(cloth, 0.18)
    return (
      fill('M-62 486Q0 566 62 486L80 1020L-80 1020Z', second) +
      fill(
        `M-60 484C-58 600-30 740-22 840L-14 1020L-286 1020L-278 840C-276 762-268 712-255 662C-240 604-214 573-150 553C-104 538-70 524-60 484Z`,
        cloth,
      ) +
      fill(
        `M60 484C58 600 46 740 40 840L32 1020L286 1020L278 840C276 762 268 712 255 662C240 604 214 573 150 553C104 538 70 524 60 484Z`,
        cloth,
      ) +
      fill('M-66 510L-128 634L-86 652L-108 686L-60 840L-14 1020L-22 840C-30 740-58 600-66 510Z', lapel) +
      fill('M66 510L140 622L100 642L124 674L84 840L32 1020L40 840C46 740 58 600 66 510Z', lapel)
    )
  },
  hood: ({ cloth, strap }) =>
    fill(cut('L0 568L60 484'), cloth) +
    fill(
      'M-92 414C-120 452-118 502-84 534L0 578L84 534C118 502 120 452 98 418C86 440 62 452 54 472L53 500C48 530 22 560 0 576C-22 560-48 530-53 500L-54 472C-62 452-84 440-92 414Z',
      darker(cloth, 0.45),
    ) +
    fill(
      'M-98 408C-138 456-124 520-84 550C-44 566-26 586 0 586C26 586 48 566 84 548C126 520 138 456 104 412C112 470 66 522 0 548C-62 522-106 470-98 408Z',
      lighter(cloth, 0.24),
    ) +
    '<path d="M-30 574L-34 664M28 576L24 654" stroke="#F4EEE2" stroke-width="7" stroke-linecap="round"/>' +
    (strap ? `<path d="M-158 520L92 1020" stroke="${strap}" stroke-width="24"/>` : ''),
  // Fills the whole body with skin and lays the top over it. The shift by -30 centres the top: its
  // sides at -128 and 188 land on -158 and 158.
  straps: ({ cloth }, { skin: [base, shade] }) =>
    fill(cut('L60 484'), base) +
    fill(
      'M-84 526C-84 590-116 622-128 664L-134 1020L212 1020L204 840C200 762 198 706 188 656C160 620 130 580 128 512L110 510C100 580 66 622 22 622C-26 622-58 580-66 524Z',
      cloth,
      ' transform="translate(-30 2)"',
    ) +
    line('M-172 676L-178 1020M166 660C176 700 184 760 188 1020', shade, 7, 0.8),
} satisfies Record<string, Wear>

export type ClothesName = keyof typeof clothes

/** The side away from the light, and a fold at the sleeve. */
export const bodyShade = (cloth: string) => `
<clipPath id="body"><path d="${cut('L60 484')}"/></clipPath>
<path clip-path="url(#body)" d="M148 548C196 640 218 740 222 840L226 1020L300 1020L300 540Z" fill="${darker(cloth, 0.62)}" opacity=".16"/>
${line('M-176 782Q-188 806-190 840', darker(cloth, 0.5), 7, 0.22)}`

export const scarf = (colour: string) =>
  fill(
    'M-100 478C-130 520-116 560-92 572C-40 596 44 596 94 570C122 552 126 514 104 482C50 510-50 510-100 478Z',
    colour,
  ) +
  line('M-92 504Q0 556 96 508', lighter(colour, 0.5), 6, 0.6) +
  fill('M24 576L98 562L128 800L50 814Z', darker(colour, 0.2))
