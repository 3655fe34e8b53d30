/*
 * Checks that each listed gift has a drawing whose gradient ids differ from copy to copy, and that
 * only the exact name finds one.
 */
import { expect, test } from 'vitest'
import { giftDrawing } from './gift-drawing.ts'

const names =
  'Flower,Rose,Coffee,Bouquet,Star,Diamond,Champagne,Chocolate,Strawberry,Rainbow,Moon,Heart,Fire,Crown,Unicorn,' +
  'Luxury Hamper,Golden Flower'

test.each(names.split(','))('two copies of %s on one page share no gradient', name => {
  const [one, other] = [giftDrawing(name)!, giftDrawing(name)!].map(markup => ({
    made: [...markup.matchAll(/ id="([^"]+)"/g)].map(([, id]) => id),
    used: [...markup.matchAll(/url\(#([^)]+)\)/g)].map(([, id]) => id),
  }))
  // Renaming has to reach both the ids and the references to them, or a shape loses its gradient.
  expect(new Set(one!.made)).toEqual(new Set(one!.used))
  expect(one!.made.filter(id => other!.made.includes(id))).toEqual([])
})

// A plain object would answer 'constructor' with an inherited member.
test.each(['rose', 'Rose ', 'LuxuryHamper', 'constructor', ''])('"%s" has no drawing', name => {
  expect(giftDrawing(name)).toBeUndefined()
})
