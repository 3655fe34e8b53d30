/*
 * Checks that `fetchPart` outlasts a failed fetch, on fake timers that spare the test the real
 * pause.
 */
import { expect, it, vi } from 'vitest'
import { fetchPart } from './late-part.ts'

it('asks again for a part that a moment without a network has cost', async () => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const load = vi.fn().mockRejectedValueOnce(new TypeError('Failed to fetch')).mockResolvedValue('part')
  const part = fetchPart(load)
  // Exactly the pause between two tries. The async variant also lets promises settle, so the first
  // failure can set its timer before the clock moves.
  await vi.advanceTimersByTimeAsync(5000)
  expect(await part).toBe('part')
  vi.useRealTimers()
})
