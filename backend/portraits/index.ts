/*
 * Assembles a complete picture. portrait derives looks from the sitter and a scene from both,
 * paints the backdrop and places the result of figure in an SVG. figure returns a bare stack of
 * shapes, which groupPicture uses too, so whoever calls it must define the filters fuzz and blush.
 * Nothing is sorted later: the order of the strings decides what covers what.
 */
import { bodyShade, clothes, neck, scarf } from './clothes.ts'
import { darker } from './colours.ts'
import { beard, covering, earrings, glasses } from './extras.ts'
import { ears, features, outline } from './face.ts'
import { hair, type Layers, overEars } from './hair.ts'
import { type Looks, looksOf, picker, type Scene, type Sitter, sceneOf } from './looks.ts'
import { settings } from './settings.ts'
import { Backdrop } from './soft.ts'

/** Where a head stands and how large: in a photo, or on a card whose lower half carries text. */
const FRAMES = {
  photo: ({ scale }: Scene) => ({ y: 306, scale }),
  // Ignores the scale of the scene, so heads on cards are equally large.
  card: () => ({ y: 238, scale: 1.04 }),
}
export type Frame = keyof typeof FRAMES

/** Draws one photo of a person: the same few shapes for everybody, and the same picture at every call. */
export function portrait(sitter: Sitter, photo: number, frame: Frame = 'photo'): string {
  const looks = looksOf(sitter)
  const scene = sceneOf(sitter, looks, photo)
  const { x } = scene
  const { y, scale } = FRAMES[frame](scene)
  // figure has already scaled the head by the scene, so only the ratio is left. With a scene of
  // 0.8 a card needs 1.04 / 0.8 = 1.3; a photo gives 1.
  const size = scale / scene.scale
  const backdrop = new Backdrop()
  // The factor keeps photos 0 to 16 of one whole-number seed apart from those of other seeds.
  settings[scene.setting](backdrop, picker(sitter.seed * 17 + photo))
  // Shown small, a photo closes in on the face: a square 1.8 heads wide, at its top.
  const close = `translate(300px,300px) scale(${(600 / (1.8 * 168 * scale)).toFixed(2)}) translate(${-x}px,${-y}px)`
  // figure puts the head at 306 in its own units, so 306 * size is taken off for it to land on y.
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 600 800" width="600" height="800">
<style>@media (max-width:160px){#all{transform:${close}}}</style>
<defs>${blur('fuzz', 5, 10)}${blur('blush', 8, 40)}<linearGradient id="light" x2="1" y2="1">
<stop stop-color="#fff" stop-opacity=".13"/><stop offset=".45" stop-color="#fff" stop-opacity="0"/>
<stop offset="1" stop-color="#3A1230" stop-opacity=".1"/></linearGradient></defs>
<g id="all">${backdrop.image()}
<g transform="translate(${x} ${(y - 306 * size).toFixed(1)}) scale(${size.toFixed(3)})">${figure(looks, scene)}</g>
<path d="M0 0H600V800H0Z" fill="url(#light)"/></g></svg>`
}

/**
 * The margin enlarges the filter area, or the soft edge would be cut off: 40 gives -40% and 180%.
 */
export const blur = (id: string, by: number, margin: number) =>
  `<filter id="${id}" x="${-margin}%" y="${-margin}%" width="${100 + 2 * margin}%" height="${100 + 2 * margin}%"><feGaussianBlur stdDeviation="${by}"/></filter>`

export function figure(looks: Looks, scene: Scene): string {
  const { wear, cloth, tilt, lean, scale } = scene
  // Works from right to left: the head is scaled and tilted around the point between the eyes,
  // then moved to its place.
  const place = `translate(0 306) rotate(${tilt.toFixed(1)}) scale(${scale.toFixed(2)})`
  const head = (...parts: (string | undefined)[]) => `<g transform="${place}">${parts.join('')}</g>`
  const cover = covering(looks)
  // These two coverings replace the hair; under a beanie it is still drawn.
  const hidden = looks.covering === 'headscarf' || looks.covering === 'turban'
  const cut: Layers = hidden ? { front: '' } : hair(looks.cut, looks.hair)
  const face = outline(looks.jaw)
  const turn = `rotate(${lean.toFixed(1)} 0 470)`
  // Cancels turn for the shadow on the neck, which sits inside the leaning group but must follow
  // the head.
  const turnBack = `rotate(${(-lean).toFixed(1)} 0 470)`
  return [
    head(cut.back, cover.back),
    `<g transform="${turn}">`,
    neck(looks, face, `${turnBack} ${place}`),
    clothes[wear](scene, looks),
    bodyShade(wear === 'straps' ? looks.skin[0] : cloth),
    scene.scarf && scarf(scene.scarf),
    '</g>',
    head(cut.long, cover.long),
    head(
      hidden || !overEars.includes(looks.cut) ? ears(looks) : '',
      skin(looks, face),
      beard(looks),
      features(looks),
      cut.front,
      earrings(looks),
      cover.front,
      glasses(looks),
    ),
  ].join('')
}

function skin({ skin: [base, shade] }: Looks, face: string): string {
  // Judges by red alone, below 152: '#8C5836' has 140 and gets a deeper blush, '#A96F45' has 169
  // and does not. groupPicture renames the id face for each person, so its spelling matters.
  const dark = Number.parseInt(base.slice(1, 3), 16) < 0x98
  return `<clipPath id="face"><path d="${face}"/></clipPath><path d="${face}" fill="${base}"/><g clip-path="url(#face)">
<path d="M58-120Q74 0 40 120H120V-120Z" fill="${shade}" opacity=".42"/>
<g filter="url(#blush)" fill="${dark ? darker('#EE6A6E', 0.2) : '#EE6A6E'}" opacity=".22">
<circle cx="-51" cy="33" r="20"/><circle cx="51" cy="33" r="20"/></g></g>`
}
