/*
 * Draws what is added to a head: beard, glasses, earrings and coverings, in the head's own
 * coordinates. The functions depend on the looks alone and give empty markup when there is nothing
 * to draw, so figure can join their results without checks. figure also decides what covers what:
 * the beard goes under the mouth, a covering over the hair, and the glasses on top.
 */
import { darker, lighter, mix } from './colours.ts'
import type { Layers } from './hair.ts'
import type { Looks } from './looks.ts'

/**
 * The extra attributes follow a closing quote directly, so they must begin with a space.
 */
const fill = (d: string, colour: string, more = '') => `<path d="${d}" fill="${colour}"${more}/>`
/**
 * Compares text: a colour whose red part starts with E or F counts as pale and gets a darker line,
 * because a lighter one would hardly show. '#F0E8DB' is darkened, '#D8C4A4' lightened. This relies
 * on capital digits, as small letters sort after E.
 */
const light = (d: string, colour: string, width = 6) =>
  `<path d="${d}" fill="none" stroke="${colour > '#E' ? darker(colour, 0.25) : lighter(colour, 0.5)}" stroke-opacity=".5" stroke-width="${width}" stroke-linecap="round"/>`
const dark = (d: string, colour: string, width = 6) =>
  `<path d="${d}" fill="none" stroke="${darker(colour, 0.5)}" stroke-opacity=".35" stroke-width="${width}" stroke-linecap="round"/>`

export function beard({ beard, hair, skin }: Looks): string {
  // The upper edge, from cheek to cheek and above the mouth, left open. Three of the beards add
  // their own lower edge back to -84 8, down to 116, 122 or 156, with the chin at 115.
  const full = 'M-84 8C-80 34-72 48-56 56C-40 64-26 44-10 46Q0 50 10 46C26 44 40 64 56 56C72 48 80 34 84 8'
  switch (beard) {
    // The filter fuzz is not defined here; the surrounding picture must bring it.
    case 'stubble':
      return `<g filter="url(#fuzz)">${fill(`${full}C86 60 60 116 0 116C-60 116-86 60-84 8Z`, mix(hair, skin[1], 0.25), ' opacity=".42"')}</g>`
    case 'short':
      return fill(`${full}C88 64 62 122 0 122C-62 122-88 64-84 8Z`, mix(hair, skin[0], 0.08))
    case 'full':
      return fill(`${full}C94 80 62 156 0 156C-62 156-94 80-84 8Z`, hair)
    case 'moustache':
      return fill('M-38 62C-30 44-14 42 0 47C14 42 30 44 38 62C24 60 12 58 0 58C-12 58-24 60-38 62Z', hair)
    default:
      return ''
  }
}

const FRAME = '#43293A'
export function glasses({ glasses }: Looks): string {
  if (!glasses) return ''
  // Both shapes are centred on x and on y = 2: the rectangle runs from -21 to 25.
  const rim = (x: number) =>
    glasses === 'round'
      ? `<circle cx="${x}" cy="2" r="30"/>`
      : `<rect x="${x - 31}" y="-21" width="62" height="46" rx="13"/>`
  // Where the arms leave the rims: a square rim ends at 39 + 31 = 70, a round one at 69, so its
  // arm starts 1 inside.
  const edge = glasses === 'round' ? 68 : 70
  return `<g fill="#fff" fill-opacity=".16" stroke="${FRAME}" stroke-width="5.500">${rim(-39)}${rim(39)}</g>
<path d="M-9-2Q0-9 9-2M${-edge}-6L-86-12M${edge}-6L86-12" fill="none" stroke="${FRAME}" stroke-width="5" stroke-linecap="round"/>`
}

export function earrings({ earrings }: Looks): string {
  if (!earrings) return ''
  return [-1, 1]
    .map(side =>
      earrings === 'hoop'
        ? `<circle cx="${side * 90}" cy="50" r="13" fill="none" stroke="#E3B453" stroke-width="5"/>`
        : `<circle cx="${side * 88}" cy="38" r="5.500" fill="#EFCB74"/>`,
    )
    .join('')
}

/** What is worn on the head, in the layers of a cut. */
export function covering({ covering, cloth }: Looks): Layers {
  // Taken from the looks, while the garment gets its cloth from the scene.
  const c = cloth
  switch (covering) {
    // The second outline is a hole through the even-odd rule. It is as wide as the face, 84 to
    // either side, and ends at 122, just below the chin.
    case 'headscarf':
      return {
        back: fill('M100-80C130-40 124 40 160 170L-120 170L-100-40Z', darker(c, 0.3)),
        // The cloth leaves the face free and falls over neck and shoulders.
        front:
          fill(
            'M0-136C84-136 120-84 120-20C122 60 150 130 160 190C176 270 100 320 6 320C-96 320-166 270-152 190C-140 130-124 60-122-20C-122-84-84-136 0-136ZM0-98C-58-98-84-62-84-16C-84 60-46 122 2 122C50 122 84 60 84-16C84-62 58-98 0-98Z',
            c,
            ' fill-rule="evenodd"',
          ) +
          light('M-100-50Q-86-124 0-130', c, 7) +
          dark('M-78 92Q4 174 88 78', c, 7) +
          light('M-74 122C-30 190 70 186 136 156M-104 182C-50 244 80 244 148 204', c),
      }
    case 'turban':
      return {
        front:
          fill('M0-158C76-158 122-96 108 10C84-20 40-44 2-54C-36-44-80-20-104 12C-122-96-76-158 0-158Z', c) +
          fill('M2-158Q-22-100 2-54Q26-100 2-158Z', darker(c, 0.22)) +
          light('M-12-144Q-84-120-106-44M0-128Q-70-86-98-2M18-144Q92-120 108-36M6-128Q74-86 100 4', c, 5),
      }
    // Hair stays visible under this one. The band, from -78 to -36, is painted last to cover the
    // lower edge of the dome at -46.
    case 'beanie':
      return {
        front:
          fill('M-92-46C-96-150-50-164 0-164C50-164 96-150 92-46Z', c) +
          light('M-40-148Q-56-110-54-72M0-154L0-74M40-148Q56-110 54-72', c, 4) +
          `<rect x="-98" y="-78" width="196" height="42" rx="17" fill="${lighter(c, 0.18)}"/>`,
      }
    // Layers requires a front, so having no covering still returns an empty one.
    default:
      return { front: '' }
  }
}
