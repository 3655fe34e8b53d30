/*
 * Pins down the catalog's order, list sizes, lookups and icons against the real game table, so
 * adding or changing a game can mean new numbers here.
 */
import { expect, test } from 'vitest'
import { gamesCatalog as catalog } from './catalog.ts'

test('short duels lead the list of challenges; equal lengths go by label', () => {
  expect(catalog.duel().map(game => game.id)).toEqual([
    ...['tap-duel', 'tap-race', 'air-hockey', 'mirror-match', 'lines', 'add-up', 'artillery', 'busy-lanes'],
    ...['duck-shoot', 'fruit-slash', 'mini-golf', 'racer', 'pellet-maze', 'radevado', 'snake', 'zereviz'],
    'sling-arrow',
  ])
})

test('lists belong to their callers, and only real ids find a game', () => {
  // Emptying the returned array must leave the catalog whole, which the next line checks.
  catalog.all().length = 0
  expect(catalog.all()).toHaveLength(18)
  expect(catalog.webHub()).toHaveLength(13)
  expect(catalog.byMode('1v1')).toHaveLength(8)
  // `line-battle` is part of a route, not an id, so it finds nothing.
  expect(catalog.get('line-battle')).toBeNull()
  expect(catalog.get('lines')?.route).toBe('/games/line-battle/')
  expect([catalog.label('busy-lanes'), catalog.label('poke')]).toEqual(['Busy Lanes', 'poke'])
})

test('all icons can stand in one page: no two define the same id, and each finds its own', () => {
  const seen = new Set<string>()
  for (const { id, iconSvg } of catalog.all()) {
    // Inline SVGs share one id space in a page: a repeated gradient id would make one icon paint
    // with another's colours.
    const ids = [...iconSvg.matchAll(/ id="([^"]+)"/g)].map(found => found[1]!)
    expect(ids.length, id).toBeGreaterThan(1)
    for (const name of ids) {
      expect(seen.has(name), name).toBe(false)
      seen.add(name)
    }
    for (const [, name] of iconSvg.matchAll(/url\(#([^)]+)\)/g)) expect(ids, id).toContain(name)
  }
})
