/*
 * Checks who is told how a match ended, with a stubbed ToastUtils that records each text and a
 * stubbed ApiUtils whose outcome a test can change. A case registers match m1 as awaited, sets the
 * address, fires match_ended or connect, and reads the recorded texts.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { awaitResult } from './awaited-results.ts'
import events from './events.ts'

const showOnce = vi.fn()
let outcome = 'win'
beforeEach(() => {
  showOnce.mockReset()
  localStorage.clear()
  vi.stubGlobal('ToastUtils', { showOnce })
  const result = { game_label: 'Lines', your_score: 12, opponent_score: 9, opponent: { nick_name: 'Ben' } }
  vi.stubGlobal('ApiUtils', { get: async () => ({ ...result, outcome }) })
})
/**
 * A timer runs only after the promise callbacks already queued, so the stubbed request has been
 * answered by then.
 */
const settled = () => new Promise(resolve => setTimeout(resolve))
const told = () => showOnce.mock.calls.map(([text]) => text)
const won = '🎮 Lines: You won against Ben, 12 to 9'

test.each([
  ['has finished and left hears how it ended', true, '/games/', [won]],
  ['is still there reads it in the game', true, '/games/line-battle/?match=m1', []],
  ['left before the end knows it', false, '/games/', []],
])('whoever %s', async (_, hasFinished, address, words) => {
  if (hasFinished) awaitResult('m1')
  history.replaceState(null, '', address)
  events.match_ended()
  await settled()
  expect(told()).toEqual(words)
})

test('an end that nobody heard is told once, when the connection is back', async () => {
  history.replaceState(null, '', '/games/')
  awaitResult('m1')
  outcome = 'pending'
  events.connect()
  await settled()
  expect(told()).toEqual([])

  outcome = 'win'
  // The second connect finds m1 no longer awaited and adds no text.
  for (let n = 0; n < 2; n++) {
    events.connect()
    await settled()
  }
  expect(told()).toEqual([won])
})
