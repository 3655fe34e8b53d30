/*
 * Checks how a chosen call passes through the one slot that the module keeps, with its time limit
 * and its end at a sign-out.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { tellSessionEnded } from '#core/page/session-end.ts'
import { useCallIntent } from './useCallIntent.ts'

const { setCallIntent, takeCallIntent } = useCallIntent()
afterEach(() => void vi.useRealTimers())

it('hands a call over once, and only to the right chat', () => {
  setCallIntent('mia', 'video')
  // The empty type is ignored; stored, it would have pushed Mia's video call out of the slot.
  setCallIntent('ben', '' as 'audio')
  expect(takeCallIntent('mia')).toBe('video')
  expect(takeCallIntent('mia')).toBeUndefined()
  setCallIntent('mia', 'audio')
  // Asking for the wrong chat empties the slot too, so Mia then finds nothing.
  expect(takeCallIntent('ben')).toBeUndefined()
  expect(takeCallIntent('mia')).toBeUndefined()
})

it('forgets a call after 20 seconds and at a sign-out', () => {
  vi.useFakeTimers()
  setCallIntent('mia', 'audio')
  vi.advanceTimersByTime(20_000)
  expect(takeCallIntent('mia')).toBe('audio')
  setCallIntent('mia', 'audio')
  vi.advanceTimersByTime(20_001)
  expect(takeCallIntent('mia')).toBeUndefined()
  setCallIntent('mia', 'audio')
  tellSessionEnded()
  expect(takeCallIntent('mia')).toBeUndefined()
})
