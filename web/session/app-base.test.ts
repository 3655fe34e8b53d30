/*
 * Follows one page through its session: tokens that don't count, one that does, and a refused
 * request that signs it out again.
 */
import { expect, test, vi } from 'vitest'
import { AppBase } from './app-base.ts'

test('the page is signed in while the token lasts, and out after a 401', async () => {
  // Half a second past a full one: the token ending at 1_900_000_000 is just over, the one ending
  // at 1_900_000_001 still holds.
  vi.useFakeTimers({ now: 1_900_000_000_500 })
  const assign = vi.fn()
  vi.stubGlobal('location', { origin: 'https://site.test', assign })
  // State and methods on one object, as the `this` that the methods expect.
  const page = { ...AppBase.data(), ...AppBase.methods }
  const token = (claims: object) => `h.${btoa(JSON.stringify(claims))}.s`
  for (const claims of [{}, { exp: 1_900_000_000 }]) {
    localStorage.setItem('jwt', token(claims))
    await AppBase.mounted.call(page)
    expect(page.authenticated).toBe(false)
  }
  localStorage.setItem('jwt', token({ exp: 1_900_000_001, uid: 7 }))
  await AppBase.mounted.call(page)
  expect([page.authenticated, page.user?.uid]).toEqual([true, 7])

  // The body is plain text, and the error has to carry it unchanged.
  vi.stubGlobal('fetch', async () => new Response('Session expired', { status: 401 }))
  await expect(page.apiCall('/api/profile/me')).rejects.toThrow('Session expired')
  expect([page.authenticated, localStorage.getItem('jwt')]).toEqual([false, null])
  expect(assign).toHaveBeenCalledWith('https://site.test/')
  vi.useRealTimers()
})
