/*
 * Checks which tab lies under a screen by feeding routes of the real table to `syncFromRoute`. The
 * base tab and the joining state are shared by the whole module, so each `open` depends on those
 * before it, and their order matters.
 */
import { expect, it } from 'vitest'
import { table } from '../boot/route-table.ts'
import { useStackNav } from './useStackNav.ts'

const { baseTabName, syncFromRoute } = useStackNav()
const open = (wanted: string) => {
  const { name, meta } = table.find(({ name }) => name === wanted)!
  syncFromRoute({ name, meta })
  return baseTabName.value
}
/**
 * Shaped like a token that runs out in a minute; only its middle part carries data.
 */
const session = `x.${btoa(JSON.stringify({ exp: Date.now() / 1000 + 60 }))}.x`

it('puts the explorer under a screen that a member comes straight to', () => {
  localStorage.setItem('jwt', session)
  expect(open('terms')).toBe('explorer')
  expect(open('login')).toBeNull()
  localStorage.clear()
})

it('keeps the tab under the screens that were opened from it', () => {
  expect(open('findme')).toBeNull()
  expect(open('terms')).toBeNull()
  // Its token may have run out without a network.
  expect(open('settings')).toBe('explorer')
  expect(open('login')).toBeNull()
  localStorage.setItem('jwt', session)
  expect(open('games')).toBe('games')
  // None of these is a tab, so the one below stays.
  expect(['game-player', 'findme', 'settings', 'onboarding'].map(open)).toEqual(Array(4).fill('games'))
  expect(open('messages')).toBe('messages')
  expect(open('login')).toBeNull()
  // On the way in, nobody has an explorer yet.
  expect(['onboarding', 'terms', 'privacy'].map(open)).toEqual([null, null, null])
})
