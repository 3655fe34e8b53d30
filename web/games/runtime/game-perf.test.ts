/*
 * Feeds the governor made-up frame times and checks the level it picks, from 0 to 2, so that
 * seconds of play pass at once.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import './game-perf.ts'

const KEY = 'gamePerfLevel'
// The level is stored, so one test's result would otherwise be the next one's start.
beforeEach(() => localStorage.clear())

/** Draws frames that take so many milliseconds each. */
function player() {
  const apply = vi.fn()
  const governor = window.GamePerf!.create({ apply })
  let now = 1000
  governor.frame(now)
  const play = (ms: number, frames: number) => {
    for (let n = 0; n < frames; n++) {
      now += ms
      governor.frame(now)
    }
  }
  return { governor, apply, play }
}
const SLOW = 25
const QUICK = 17

test.each([
  ['nothing', null, 2],
  ['a level', '0', 0],
  ['a fraction', '1.5', 1],
  ['too much', '7', 2],
  ['no number', 'high', 2],
])('starts from %s that was stored', (_, stored, level) => {
  if (stored !== null) localStorage.setItem(KEY, stored)
  const { apply } = player()
  expect(apply.mock.calls).toEqual([[level]])
})

test('a slow phone gets a lighter picture after a second, a quick one a finer one after ten', () => {
  const { governor, play } = player()
  // 20 frames of 25 ms are half a second, too little for a change; the next 20 complete the
  // second.
  play(SLOW, 20)
  expect(governor.level).toBe(2)
  play(SLOW, 20)
  expect(governor.level).toBe(1)
  play(SLOW, 200)
  expect(governor.level).toBe(0)
  expect(localStorage.getItem(KEY)).toBe('0')
  // 570 frames of 17 ms are 9.69 seconds; 30 more make 10.2 and pass the ten.
  play(QUICK, 30 * 19)
  expect(governor.level).toBe(0)
  play(QUICK, 30)
  expect(governor.level).toBe(1)
})

test('a wavering rate changes nothing; a long pause is no slow picture', () => {
  const { governor, play } = player()
  for (let n = 0; n < 20; n++) {
    play(SLOW, 20)
    play(QUICK, 30)
  }
  play(SLOW, 20)
  play(2500, 1)
  expect(governor.level).toBe(2)
  // 1000 / 25: the pause of 2.5 seconds has not entered the rate.
  expect(governor.fps).toBe(40)
  play(SLOW, 20)
  expect(governor.level).toBe(1)
})
