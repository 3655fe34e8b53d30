// @vitest-environment node
import { expect, test } from 'vitest'
import { newWorld } from '../testing.ts'
import { cutNames } from './hair.ts'
import { portrait } from './index.ts'
import { looksOf, sceneOf } from './looks.ts'

const sitters = newWorld().people.map(person => person.sitter)

test('every kind of head, dress and place can be drawn', () => {
  const seen = new Set<string>()
  for (const sitter of sitters)
    for (const photo of [1, 2, 3]) {
      const looks = looksOf(sitter)
      const { setting, wear } = sceneOf(sitter, looks, photo)
      const kinds = [looks.cut, looks.covering, looks.beard, looks.glasses, looks.earrings, setting, wear]
      // A photo is drawn only if it brings a kind not drawn before; a missing one, such as no
      // beard, counts as seen.
      if (kinds.every(kind => !kind || seen.has(kind))) continue
      for (const kind of kinds) if (kind) seen.add(kind)
      expect(portrait(sitter, photo)).not.toMatch(/NaN|undefined|null|\[object/)
    }
  // The people of the test world must between them wear every cut, so a new cut needs somebody who
  // has it.
  expect(cutNames.filter(cut => !seen.has(cut))).toEqual([])
})

test('the photos of one person show the same face in different places', () => {
  for (const sitter of sitters) {
    const looks = looksOf(sitter)
    expect(looksOf(sitter)).toEqual(looks)
    const places = [1, 2, 3, 4, 5, 6].map(photo => sceneOf(sitter, looks, photo).setting)
    // Holds because sceneOf steps by 3 through eleven settings. With twelve, the step would reach
    // only four of them.
    expect(new Set(places).size).toBe(6)
  }
})
