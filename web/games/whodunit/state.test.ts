/*
 * Checks the rules of the game's state without a page: pins, votes, the countdown and the outcome.
 * Each test builds its own state or passes plain values, so none depends on another.
 */
import { expect, test } from 'vitest'
import {
  BOARD_SECONDS,
  clearVotes,
  clock,
  countPins,
  newState,
  outcomeOf,
  secondPassed,
  timerLook,
  togglePin,
  totalPins,
  vote,
} from './state.ts'

test('each detective pins alone; a second tap takes the pin back', () => {
  const state = newState()
  expect([togglePin(state, 'A1', 'nam'), togglePin(state, 'A1', 'long')]).toEqual([true, true])
  expect([togglePin(state, 'A2', 'long'), togglePin(state, 'A1', 'nam')]).toEqual([true, false])
  state.currentPlayer = 2
  // Pins go to whoever is the current player, so this one counts for player 2 alone.
  togglePin(state, 'B1', 'long')
  expect([totalPins(state, 1), totalPins(state, 2)]).toEqual([2, 1])
  // For player 1, long is pinned on A1 and A2, which makes 2, while nam was taken back from A1 and
  // leaves 0.
  expect([countPins(state, 1, 'long'), countPins(state, 2, 'long'), countPins(state, 1, 'nam')]).toEqual([
    2, 1, 0,
  ])
})

test('votes are taken one after the other, and a cancelled one is forgotten', () => {
  const state = newState()
  state.accuseSelected = 'nam'
  expect(vote(state)).toBeUndefined()
  expect(state).toMatchObject({ accuseVoter: 2, accuseSelected: null })
  // Player 1's vote for nam is already stored here. Clearing drops it and makes player 1 the voter
  // again, so the next choice, long, counts as theirs.
  clearVotes(state)
  for (const [choice, votes] of [
    ['long', undefined],
    ['bao', { 1: 'long', 2: 'bao' }],
  ] as const) {
    state.accuseSelected = choice
    expect(vote(state)).toEqual(votes)
  }
})

test('twenty minutes pass with one sting and 59 heartbeats, and then they are over', () => {
  const state = newState()
  const heard: Record<string, number[]> = {}
  const looks: Record<string, number> = {}
  while (state.timeLeft > 0) {
    const brings = secondPassed(state)
    if (brings) heard[brings] = [...(heard[brings] ?? []), state.timeLeft]
    // The first second at which the display looks like this.
    looks[timerLook(state.timeLeft)] ??= state.timeLeft
  }
  expect(heard.sting).toEqual([120])
  expect(heard.timeUp).toEqual([0])
  // Heartbeats fall on the even seconds below 120, from 118 down to 2, which makes 59. At 120 the
  // sting comes instead, and at 0 the end.
  expect([heard.heartbeat!.length, heard.heartbeat![0], heard.heartbeat!.at(-1)]).toEqual([59, 118, 2])
  // A second is taken off before the look is noted, so the plain look is first seen at 1199. Both
  // limits belong to the more pressing look.
  expect(looks).toEqual({ '': BOARD_SECONDS - 1, warning: 300, urgent: 120 })
  expect([BOARD_SECONDS, 61, 0].map(clock)).toEqual(['20:00', '01:01', '00:00'])
})

test('only the killer solves the case', () => {
  const verdicts = ['long', 'nam', null].map(accused => outcomeOf({ killer: 'long' }, accused))
  expect(verdicts).toEqual(['solved', 'escaped', 'timeUp'])
})
