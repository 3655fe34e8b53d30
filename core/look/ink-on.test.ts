/*
 * Pins the ink for light and dark grounds, short hex, a colour name and no colour.
 */
import { expect, it } from 'vitest'
import { inkOn } from './ink-on.ts'

it.each([
  ['#ffd85e', '#14112f'],
  ['#FFF', '#14112f'],
  ['#c9a27e', '#14112f'],
  ['#b3123a', '#fff'],
  ['#124', '#fff'],
  ['gold', '#14112f'],
  [undefined, '#14112f'],
])('on %s letters are %s', (colour, ink) => expect(inkOn(colour)).toBe(ink))
