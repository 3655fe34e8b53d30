/*
 * Pins down the rules of the game without a page: how colours and places become zones, where
 * animals come out, how levels pay, what the shop sells and how long the calls last. Most expected
 * values are exact, so a changed threshold, price or list shows up here. Where chance matters for
 * an exact or counted result, a seeded generator is passed in.
 */
import { expect, test } from 'vitest'
import { makeRng } from '../kit/random.ts'
import { nextArrival } from './arrival.ts'
import { allAnimalList, SHOP_CATALOG } from './shop-list.ts'
import { analyzeTerrain, classifyPixel, noTerrain, plainTerrain, slopeAt } from './terrain.ts'
import { buyAnimal, isOwned, newVisit, onPoke, populationAt } from './visit.ts'
import { ANIMAL_SOUNDS, voiceOf } from './voices.ts'

// `relY` runs from 0 at the top to 1 at the bottom. The three grey rows share one colour, so there
// the height alone decides; the two green rows show that height can also overrule a clear colour.
test.each<[red: number, green: number, blue: number, relY: number, zone: string, why: string]>([
  [255, 255, 255, 0.95, 'sky', 'white anywhere'],
  [20, 60, 20, 0.2, 'sky', 'a treetop at the very top'],
  [115, 127, 140, 0.9, 'sky', 'blue-grey, however low'],
  [38, 115, 38, 0.5, 'tree', 'leaves'],
  [38, 115, 38, 0.7, 'grass', 'the same green on the ground'],
  [110, 70, 35, 0.5, 'tree', 'a trunk'],
  [170, 220, 90, 0.5, 'grass', 'a sunny hill'],
  [128, 128, 128, 0.3, 'sky', 'grey, by its place'],
  [128, 128, 128, 0.5, 'tree', 'grey, by its place'],
  [128, 128, 128, 0.7, 'grass', 'grey, by its place'],
])('colour %i %i %i at %f is %s: %s', (red, green, blue, relY, zone) => {
  expect(classifyPixel(red, green, blue, relY)).toBe(zone)
})

test('the photo is read cell by cell, up to its edge, and ground animals lean with the grass', () => {
  // Grass that begins 36 pixels lower from x = 198 on.
  const terrain = analyzeTerrain(400, 800, (x, y) =>
    y > (x < 198 ? 460 : 496) ? [170, 220, 90] : [38, 115, 38],
  )
  // Cells are 18 pixels wide and high, and a partly filled one at the edge counts: 400 / 18 gives
  // 23 columns, 800 / 18 gives 45 rows.
  expect(terrain.cells).toHaveLength(23 * 45)
  // The last column starts at 396, so its middle would be 405, outside the photo; it is held at
  // the last pixel.
  expect(Math.max(...terrain.zones.grass.map(({ x }) => x))).toBe(399)
  // Far enough from the step at 198 that the ground is level on both sides.
  expect(slopeAt(terrain, 99)).toBe(0)
  // Just left of the step: a drop of 36 pixels over a run of 108 has the tangent 1/3, which is
  // 18.43 degrees.
  expect(slopeAt(terrain, 189)).toBeCloseTo(18.43, 2)
  // There is nothing to compare with beyond the edge.
  expect(slopeAt(terrain, 9)).toBe(0)
})

test('without a photo there are three bands', () => {
  // One column of 100 cells, so the counts read as percentages: 28 sky, 32 tree, 40 grass.
  const { zones, grassTop } = plainTerrain(18, 1800)
  expect([zones.sky, zones.tree, zones.grass].map(spots => spots.length)).toEqual([28, 32, 40])
  // Grass starts below the 60 cells of sky and tree, 60 × 18 = 1080 pixels down.
  expect(grassTop.get(0)).toBe(1080)
})

test('animals come out where they live, and never where a button covers them', () => {
  const terrain = plainTerrain(390, 844)
  const random = makeRng('meadow')
  const seen = { grass: 0, tree: 0, sky: 0 }
  for (let n = 0; n < 2000; n++) {
    // The whole right half counts as covered. The rule is applied to the middle of the animal, so
    // its edge may reach beyond 195.
    const { type, left, top, size } = nextArrival(terrain, newVisit(), undefined, ({ x }) => x > 195, random)!
    seen[type]++
    expect(left + size / 2).toBeLessThanOrEqual(195)
    if (type === 'grass') expect(top + size).toBeGreaterThan(500)
  }
  expect(seen.grass).toBeGreaterThan(900)
  expect(seen.tree).toBeGreaterThan(seen.sky)

  // Only trees are left, so an animal asked for the sky has to fall back on them.
  const rest = { ...noTerrain(), zones: { ...terrain.zones, grass: [], sky: [] } }
  expect(nextArrival(rest, newVisit(), 'sky')?.type).toBe('tree')
  // With no place at all there is no arrival, and `play` then adds nothing.
  expect(nextArrival(noTerrain(), newVisit())).toBeUndefined()
})

test('levels grow longer and pay more', () => {
  const visit = newVisit()
  const rewards: number[] = []
  // A reward comes only with the poke that ends a level, so ten levels give ten rewards.
  while (visit.level <= 10) {
    const reward = onPoke(visit, '🐸')
    if (reward) rewards.push(reward)
  }
  expect(rewards).toEqual([50, 65, 85, 110, 143, 186, 241, 314, 408, 530])
  // The coins are exactly the sum of the ten rewards; plain pokes pay nothing.
  expect(visit).toMatchObject({ coins: 2132, pokedTotal: 550, levelPokes: 0 })
  // The number of animals grows with the level but stops at 12.
  expect([1, 3, 9, 18, 40].map(populationAt)).toEqual([6, 7, 9, 12, 12])
})

test('what is bought is paid once and comes out from then on', () => {
  const visit = newVisit()
  const [pig, robin] = [SHOP_CATALOG[0]!, SHOP_CATALOG.find(({ name }) => name === 'Robin')!]
  // A new visit already owns what its starters cover. The two rabbits share emoji and zone and are
  // owned together, whereas the Harpy Eagle is missing although the Bald Eagle, with the same
  // emoji, is owned: the zone counts too.
  expect(SHOP_CATALOG.filter(item => isOwned(visit, item)).map(({ name }) => name)).toEqual([
    'Rooster',
    'Rabbit',
    'White Rabbit',
    'Gecko',
    'Dove',
    'Duck',
    'Bald Eagle',
  ])
  expect(buyAnimal(visit, pig)).toBe(false)
  visit.coins = 130
  // Pig 50 and Robin 70 leave 10 of the 130 coins. Had the second pig been paid as well, the 30
  // left would not buy the Robin.
  expect([buyAnimal(visit, pig), buyAnimal(visit, pig), buyAnimal(visit, robin)]).toEqual([true, false, true])
  expect(visit.coins).toBe(10)
  // Each of the 60 arrivals has its own seed, so whether the Robin is among them does not vary
  // between runs.
  const inTrees = Array.from({ length: 60 }, (_, n) =>
    nextArrival(plainTerrain(390, 844), visit, 'tree', undefined, makeRng(`tree ${n}`)),
  )
  expect(inTrees.map(arrival => arrival?.emoji)).toContain('🐦')
})

test('every known animal has a call, but for the crocodile', () => {
  expect(allAnimalList).toHaveLength(60)
  expect(allAnimalList.filter(({ emoji }) => !ANIMAL_SOUNDS[emoji]).map(({ name }) => name)).toEqual([
    'Crocodile',
  ])
  // A call lasts until its latest layer stops, in milliseconds; a layer without `at` starts at 0.
  // The crocodile is included, so it must get some layers as well.
  const ends = allAnimalList.map(({ emoji }) =>
    Math.max(...voiceOf(emoji).map(({ at = 0, stop }) => Math.round(1000 * (at + stop)))),
  )
  expect([Math.min(...ends), Math.max(...ends)]).toEqual([135, 880])
})
