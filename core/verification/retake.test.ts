/*
 * Plays a reset that takes effect while its answer is lost, then one that is plainly refused.
 */
import { expect, it, vi } from 'vitest'
import { allowRetake } from './retake.ts'

it('asks once for another try whose answer got lost', async () => {
  let status = 'rejected'
  const read = vi.fn(async () => ({ status }))
  const reset = vi.fn(async () => {
    status = 'not_started'
    throw new TypeError('Failed to fetch')
  })
  // The network is still away when the review is asked.
  read.mockRejectedValueOnce(new TypeError('Failed to fetch'))
  await expect(allowRetake(reset, read)).rejects.toThrow('Failed to fetch')
  // The first call left its mark in the module although it threw, so this one reads the status
  // first, finds 'not_started' and sends no second reset.
  await allowRetake(reset, read)
  expect(reset).toHaveBeenCalledOnce()

  status = 'rejected'
  const refuse = () => Promise.reject(Object.assign(new Error('No more today'), { status: 429 }))
  await expect(allowRetake(refuse, read)).rejects.toThrow('No more today')
})
