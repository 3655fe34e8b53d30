/*
 * Sends three times through one sender, since what an unanswered attempt means for later ones is
 * kept inside it.
 */
import { expect, test, vi } from 'vitest'
import { newPasswordSender } from './new-password.ts'

test('a link that was used up by an attempt without an answer leads to the sign-in, not in a circle', async () => {
  const spent = async () => Response.json({ detail: { error: 'invalid_token' } }, { status: 400 })
  const fetch = vi.fn(spent)
  vi.stubGlobal('fetch', fetch)
  const send = newPasswordSender()
  await expect(send({}, {})).rejects.toThrow('Ask for a new one')
  // Only this attempt gets no answer; the next meets the same refusal as the first.
  fetch.mockRejectedValueOnce(new TypeError('Failed to fetch'))
  await expect(send({}, {})).rejects.toThrow()
  await expect(send({}, {})).rejects.toThrow('may have been saved just now')
})
