/*
 * Checks the colour that a name gives its avatar gradient, and that the catalog helpers answer
 * with fallbacks until a catalog exists and from the catalog afterwards.
 */
import { expect, it, test, vi } from 'vitest'
import type { GamesCatalogModule } from '#core/globals/games.ts'
import { avatarGradient } from './avatar-gradient.ts'
import { useGamesCatalog } from './useGamesCatalog.ts'

test.each([
  ['A', '#60a5fa'],
  ['a', '#60a5fa'],
  ['Z', '#34d399'],
  ['', '#ec1380'],
  [undefined, '#ec1380'],
])('the colour of %j', (name, from) => expect(avatarGradient(name)).toContain(`135deg, ${from},`))

it('finds a catalog that was loaded later', () => {
  const { label, emoji, duel } = useGamesCatalog()
  expect([label('snake'), emoji('snake'), duel()]).toEqual(['snake', '🎮', []])
  const snake = { name: 'Snake Arena', emoji: '🐍' }
  const catalog = { label: () => 'Arena', get: () => snake } as unknown as GamesCatalogModule
  // The helpers were made before this stub. They look for the catalog on each call, so the same
  // functions now find it.
  vi.stubGlobal('GamesCatalog', catalog)
  expect([label('snake'), emoji('snake'), duel()]).toEqual(['Arena', '🐍', []])
})
