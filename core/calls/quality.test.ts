/*
 * Sends made-up statistics through `measure` and `rate`, with values on and beside the limits
 * between grades.
 */
import { expect, it } from 'vitest'
import { measure, rate } from './quality.ts'

const pair = (seconds: number, state = 'succeeded') => ({
  type: 'candidate-pair',
  state,
  currentRoundTripTime: seconds,
})
/**
 * Where the two numbers add up to 100, `packetsLost` is the loss in percent.
 */
const packets = (kind: string, packetsLost: number, packetsReceived: number) => ({
  type: 'inbound-rtp',
  kind,
  packetsLost,
  packetsReceived,
})

it.each([
  ['good', [pair(0.149), packets('video', 1, 99)]],
  ['fair', [pair(0.15)]],
  ['fair', [pair(0.1), packets('video', 2, 98)]],
  ['poor', [pair(0.1), packets('video', 5, 95)]],
  ['poor', [pair(0.4)]],
  // The sound's losses say nothing, nor does a way that isn't used.
  ['good', [pair(0.1), pair(3, 'failed'), packets('audio', 50, 50)]],
  ['fair', [packets('video', 3, 97)]],
  ['before', [packets('video', 2, 98)]],
  ['before', []],
])('%s: %j', (quality, reports) => {
  // No real grade is called 'before', so getting it back proves that the earlier one was kept.
  expect(rate(measure(reports), 'before' as 'good')).toBe(quality)
})
