/*
 * Checks how the saved record is read, repaired and written back. The module under test reads
 * storage once as it is imported, so load prepares the record first and then imports a fresh copy.
 */
import { beforeEach, expect, test, vi } from 'vitest'

const free = ['birds', 'fish', 'ufo', 'balls']
/** The page as it is loaded with this record. */
async function load(stored?: string) {
  localStorage.clear()
  if (stored !== undefined) localStorage.setItem('sling3', stored)
  // Otherwise the import would return the module already loaded, with the coins of the test
  // before.
  vi.resetModules()
  return import('./save.ts')
}
const stored = () => JSON.parse(localStorage.getItem('sling3')!)

beforeEach(() => localStorage.clear())

test.each([
  ['nothing', undefined, 500, free, 0],
  ['no record at all', '{"coi', 500, free, 0],
  ['null', 'null', 500, free, 0],
  ['coins as text', '{"coins":"9","owned":["snake"],"stars":{"1":2}}', 500, ['snake', ...free], 2],
  [
    'a theme of another version',
    '{"coins":70,"owned":["moon","birds"],"stars":{"1":99}}',
    70,
    ['moon', 'birds', 'fish', 'ufo', 'balls'],
    3,
  ],
])('stored: %s', async (_, text, coins, owned, stars) => {
  const save = await load(text)
  expect(save.coins()).toBe(coins)
  expect(save.starsOf(1)).toBe(stars)
  // Only a win writes the record, which makes the repaired list of themes visible: stored ones
  // first, then the missing free ones, none twice.
  save.winLevel(50, 1)
  expect(stored().owned).toEqual(owned)
})

test('the first win of a level pays, later ones can only better its stars', async () => {
  const save = await load()
  // The first win of level 4 pays 10 + 4.
  expect([save.winLevel(4, 2), save.winLevel(4, 1), save.winLevel(4, 3)]).toEqual([14, 0, 0])
  expect(stored()).toMatchObject({ coins: 514, stars: { 4: 3 } })
})

test('a theme is paid once, with the coins that another tab has left', async () => {
  const save = await load()
  // The loaded module still holds 500 coins, so refusing a price of 200 proves that storage is
  // read again before paying.
  localStorage.setItem('sling3', JSON.stringify({ coins: 160, owned: free, stars: { 7: 3 } }))
  expect(save.buyTheme('snake', 200)).toBe(false)
  expect(save.buyTheme('ocean', 150)).toBe(true)
  expect(save.buyTheme('ocean', 150)).toBe(true)
  expect(stored()).toEqual({ coins: 10, owned: [...free, 'ocean'], stars: { 7: 3 } })
})
