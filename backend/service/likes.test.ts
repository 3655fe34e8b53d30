/*
 * Checks likes, matches and passes in a fresh sample world, by return value and by the events
 * sent.
 */
import { expect, test } from 'vitest'
import { newWorld } from '../testing.ts'
import { openAccount } from './accounts.ts'
import { isMatch, like, pass } from './likes.ts'

test('the second like makes a match, of which the other side hears; a pass undoes it', () => {
  const world = newWorld()
  const [cleo, mia] = ['cleo', 'mia'].map(nickname => world.find({ nickname })!) as [never, never]
  expect(like(world, cleo, mia)).toBe(false)
  expect(like(world, mia, cleo)).toBe(true)
  const told = world.sent.map(({ to, event }) => `${to} ${event}`)
  // Cleo's like reaches Mia, 104, as a plain like; Mia's like back reaches Cleo, 103, as a match.
  // Each event comes before its notification.
  expect(told).toEqual(['104 user_liked_you', '104 notification', '103 mutual_match', '103 notification'])
  pass(world, cleo, mia)
  expect(isMatch(world, mia, cleo)).toBe(false)
})

test('some of the crowd like a newcomer back, and nobody else without being asked', () => {
  const world = newWorld()
  const crowd = world.people.filter(person => person.crowd).slice(0, 9)
  const matches = (from: Parameters<typeof like>[1]) =>
    crowd.filter(person => like(world, from, person)).length
  // Only crowd members whose user id divides by 3 like back, which is three of these nine.
  expect(matches(openAccount(world, 'lea@mail.example', {}))).toBe(3)
  // Mia is no newcomer, so the same nine stay silent.
  expect(matches(world.find({ nickname: 'mia' })!)).toBe(0)
})
