/*
 * Follows one stored record from unreadable text through a defeat and two victories; each step
 * builds on the one before.
 */
import { afterEach, expect, test } from 'vitest'
import { bestText, recordResult } from './record.ts'

afterEach(() => localStorage.clear())

test('the record counts all matches; only a victory has a margin', () => {
  // Without its closing brace it can't be parsed and counts as no record.
  localStorage.setItem('airhBest', '{"wins": "many", "played": null')
  expect(bestText()).toBe('FIRST MATCH — claim the table')
  recordResult(false, -6)
  expect(bestText()).toBe('0 WINS / 1 PLAYED')
  recordResult(true, 4)
  expect(bestText()).toBe('1 WIN / 2 PLAYED · BEST MARGIN +4')
  recordResult(true, 1)
  expect(bestText()).toBe('2 WINS / 3 PLAYED · BEST MARGIN +4')
})
