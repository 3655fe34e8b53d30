/*
 * Checks what becomes of a link to a live session, with the router, the session and the secure
 * store replaced by mocks. A link opened on the sign-in screen is kept in the store until
 * `redeemPendingLiveLink` takes it up; with an open session it becomes the `liveInvitation` at
 * once.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

/**
 * Vitest moves `vi.mock` to the top of the module, so whatever its factories use has to be hoisted
 * as well.
 */
const kept = vi.hoisted(() => new Map<string, string>())
const here = vi.hoisted(() => ({ name: 'login', meta: { navLevel: 'auth' } as { navLevel: string } }))
const push = vi.hoisted(() => vi.fn())
const session = vi.hoisted(() => ({ isOpen: false }))
vi.mock('../boot/router.ts', () => ({
  router: { currentRoute: { value: here }, push, afterEach: () => () => {} },
}))
vi.mock('../session/check-auth.ts', () => ({ checkAuth: () => session.isOpen }))
vi.mock('../session/renew-session.ts', () => ({ renewSession: async () => false }))
vi.mock('../session/useSecureStorage.ts', () => ({
  useSecureStorage: () => ({
    getItem: async (key: string) => kept.get(key) ?? null,
    setItem: async (key: string, value: string) => void kept.set(key, value),
    removeItem: async (key: string) => void kept.delete(key),
  }),
}))
const { liveInvitation } = await import('./live-invitation.ts')
const { openLive, redeemPendingLiveLink } = await import('./live-link.ts')

const link = new URLSearchParams({ sessionId: '42', k: 'secret' })
const open = () => openLive(name => link.get(name) ?? '')

beforeEach(() => {
  // The fake timers replace `Date`, too, which lets a test move the clock with `setSystemTime`.
  vi.useFakeTimers()
  kept.clear()
  push.mockReset()
  // The invitation is module state and would otherwise carry over from the test before.
  liveInvitation.value = null
  session.isOpen = false
  Object.assign(here, { name: 'login', meta: { navLevel: 'auth' } })
})
afterEach(() => void vi.useRealTimers())

// A kept link has an age limit: nine minutes are within it, fifteen are not. A clock that was set
// back makes the age negative, and that link is dropped as well. In all three cases the store is
// empty afterwards, so a link is taken up once at most.
test.each([
  ['nine minutes', 540_000, { sessionId: 42, key: 'secret' }],
  ['a quarter of an hour', 900_000, null],
  ['a clock that was set back', -60_000, null],
])('a private link that waited for the sign-in, after %s', async (_, ms, asked) => {
  await open()
  expect(push).not.toHaveBeenCalled()
  vi.setSystemTime(Date.now() + ms)
  // Leaves the sign-in screens by changing the route alone; `session.isOpen` stays false here.
  here.meta = { navLevel: 'tab' }
  await redeemPendingLiveLink()
  expect(liveInvitation.value).toEqual(asked)
  expect(kept.size).toBe(0)
})

test.each(['secret', ''])('whoever is signed in is asked first, with the key "%s"', async key => {
  session.isOpen = true
  await openLive(name => ({ sessionId: '42', k: key })[name] ?? '')
  expect(liveInvitation.value).toEqual({ sessionId: 42, key })
  // The link only sets the invitation and opens no screen, since joining waits for the person's
  // consent.
  expect(push).not.toHaveBeenCalled()
})
