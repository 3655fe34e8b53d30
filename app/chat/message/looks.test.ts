/*
 * Checks that a look at a message is remembered on the device until the service has heard of it.
 * Each start loads the modules anew, so what a test finds afterwards can only come from
 * localStorage. The service is a faked ApiUtils, offline unless a test says otherwise.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { tellSessionEnded } from '#core/page/session-end.ts'

const post = vi.fn()
const request = vi.fn(async () => new Response('picture'))
/**
 * Only the middle part of the token is real: the user's id as JSON in base64.
 */
const signIn = (uid: number) => localStorage.setItem('jwt', `x.${btoa(JSON.stringify({ uid }))}.x`)

/** As after a start of the app: nothing but the device remembers. */
async function start() {
  vi.resetModules()
  return { ...(await import('./looks.ts')), ...(await import('./api.ts')) }
}

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
  signIn(1)
  post.mockReset().mockRejectedValue({ isOffline: true })
  vi.stubGlobal('ApiUtils', { post, request })
})
afterEach(() => {
  tellSessionEnded()
  vi.useRealTimers()
})

it('counts a look that the service has not heard of, and tells of it when the network is back', async () => {
  const first = await start()
  expect(await first.look(7)).toBe(false)
  expect(await (await first.fetchFile({ id: 7 })).text()).toBe('picture')

  await vi.advanceTimersByTimeAsync(31_000)
  const next = await start()
  expect([next.wasLookedAt(7), next.wasLookedAt(8)]).toEqual([true, false])
  // The faked request would still deliver the picture, so the 404 comes from the remembered look.
  await expect(next.fetchFile({ id: 7 })).rejects.toMatchObject({ status: 404 })
  signIn(2)
  next.tellLooks()
  // User 2 neither sees the look of user 1 nor sends it: the one call is from the first attempt.
  expect([next.wasLookedAt(7), post.mock.calls.length]).toEqual([false, 1])

  signIn(1)
  post.mockReset().mockResolvedValue({})
  window.dispatchEvent(new CustomEvent('lu:network-online'))
  await vi.advanceTimersByTimeAsync(0)
  // Back as user 1, the network event sends what was left over.
  expect(post.mock.calls.at(-1)!.slice(0, 2)).toEqual(['/api/messages/mark-read', { message_ids: [7] }])
  // A thread that was read before the service knew doesn't cover it again.
  expect([next.wasLookedAt(7), Object.keys(localStorage)]).toEqual([true, ['jwt']])
})

it.each([
  ['could not hear', { status: 500 }],
  ['did not answer', { isTimeout: true }],
])('tells again what the service %s', async (_, failure) => {
  post.mockRejectedValueOnce(failure).mockResolvedValue({})
  const { look } = await start()
  expect(await look(7)).toBe(false)
  // Time enough for the second attempt; once that succeeds, the look is removed from the device.
  await vi.advanceTimersByTimeAsync(20_000)
  expect([post.mock.calls.length, Object.keys(localStorage)]).toEqual([2, ['jwt']])
})
