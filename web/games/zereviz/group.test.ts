/*
 * Checks dealing, vote counting and the spy's guess by calling the group functions directly on
 * small made-up squads. Two places with eight single-letter roles each are all the data a deal
 * needs, and a seeded generator makes every run of the deal repeatable.
 */
import { expect, test } from 'vitest'
import { mulberry32 } from '../kit/random.ts'
import { deal, type Group, newGroup, processVotes, settleGuess } from './group.ts'

const locations = ['zoo', 'bank'].map(id => ({
  id,
  emoji: '',
  name: id,
  roles: [...'abcdefgh'],
}))
const squad = (...names: string[]): Group =>
  Object.assign(newGroup(), { players: names.map((name, n) => ({ id: `p${n}`, name })) })

test('a deal goes to those with a name: one spy, the others with a role each', () => {
  const few = squad('Ana', '', 'Ben')
  // Two names are too few, and a refused deal must leave the squad as it was, the nameless seat
  // included.
  expect(deal(few, locations)).toBe(false)
  expect(few.players).toHaveLength(3)
  const firstSpies = new Set<boolean>()
  for (let seed = 0; seed < 40; seed++) {
    const group = squad('Ana', '', 'Ben', 'Cleo', '', 'Dan', 'Eve', 'Fay', 'Gil', 'Hana')
    expect(deal(group, locations, mulberry32(seed))).toBe(true)
    expect(group.players).toHaveLength(8)
    // Eight named players less the spy leave seven, and seven different values show that no role
    // was given twice.
    expect(new Set(Object.values(group.roles)).size).toBe(7)
    expect(group.roles).not.toHaveProperty(group.spyId)
    firstSpies.add(group.players[group.firstAskerIdx]!.id === group.spyId)
  }
  // The spy may be the first to ask.
  expect(firstSpies.size).toBe(2)
})

test.each([
  ['the most votes', [0, 0, 0, 1], true],
  ['as many as another', [0, 0, 1, 1], false],
  ['one each', [0, 1, 2, 3], false],
  ['another has more', [0, 1, 1, 2], false],
])('the spy with %s: caught is %3$s', (_, accused, caught) => {
  const group = squad('Ana', 'Ben', 'Cleo', 'Dan')
  group.spyId = 'p0'
  // The place in the list is the voter and the number is the accused: [0, 0, 1, 1] gives p0 and p1
  // two votes each, a tie that lets the spy go.
  group.votes = Object.fromEntries(accused.map((n, voter) => [`p${voter}`, `p${n}`]))
  const result = processVotes(group)
  expect(result.spyCaught).toBe(caught)
  expect(Object.values(result.tally).reduce((sum, votes) => sum + votes)).toBe(4)
})

test('a spy who passes has not named the place', () => {
  const group = Object.assign(squad('Ana'), { ppLocation: 'zoo', spyRevealedEarly: true })
  settleGuess(group)
  expect(group.pendingVoteResult!.spyGuessedCorrect).toBe(false)
  settleGuess(group, 'zoo')
  expect(group.pendingVoteResult).toMatchObject({ spyRevealedEarly: true, spyGuessedCorrect: true })
})
