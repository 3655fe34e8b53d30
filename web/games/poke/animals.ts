import type { Zone } from './terrain.ts'

export interface Animal {
  emoji: string
  name: string
  zone: Zone
}

/** Size of an animal's picture in page pixels, by where it lives. */
export const SIZES: Readonly<Record<Zone, number>> = { grass: 58, tree: 50, sky: 44 }

const of = (zone: Zone, ...animals: [emoji: string, name: string][]): Animal[] =>
  animals.map(([emoji, name]) => ({ emoji, name, zone }))

/** Those that are there from the start. */
export const STARTERS: readonly Animal[] = [
  ...of(
    'grass',
    ['🐇', 'Rabbit'],
    ['🐰', 'Bunny'],
    ['🦔', 'Hedgehog'],
    ['🐸', 'Frog'],
    ['🐭', 'Mouse'],
    ['🦝', 'Raccoon'],
    ['🐢', 'Turtle'],
    ['🦌', 'Deer'],
    ['🐓', 'Rooster'],
  ),
  ...of('tree', ['🐈', 'Cat'], ['🐿️', 'Squirrel'], ['🦎', 'Lizard'], ['🦟', 'Mosquito']),
  ...of(
    'sky',
    ['🦋', 'Butterfly'],
    ['🐦', 'Bird'],
    ['🦅', 'Eagle'],
    ['🦜', 'Parrot'],
    ['🕊️', 'Dove'],
    ['🦆', 'Duck'],
  ),
]
