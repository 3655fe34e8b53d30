/*
 * Checks the console helpers on a public and on a development host. `debug.ts` chooses between
 * them while it loads, so `open` sets the host first and then loads the module anew. Console
 * output is collected in `logged`, to be searched for what must not appear there.
 */
import { beforeEach, expect, test, vi } from 'vitest'

const open = async (hostname: string) => {
  // Without this, the second import would return the module as it was set up for the first host.
  vi.resetModules()
  vi.stubGlobal('location', { hostname })
  await import('./debug.ts')
  return window.DebugUtils!
}
const logged: unknown[] = []
beforeEach(() => {
  localStorage.clear()
  logged.length = 0
  for (const level of ['log', 'warn', 'error'] as const)
    vi.spyOn(console, level).mockImplementation((...words) => void logged.push(...words))
})

test('on a public host nothing is read, sent or changed', async () => {
  const { fetch } = window
  const debug = await open('lumora.example')
  expect(await debug.checkSessionStatus()).toEqual({ disabled: true })
  debug.monitorAPIRequests()
  expect([window.fetch, debug.testWebSocket(), logged]).toEqual([fetch, undefined, []])
})

test('on a development host it tells when the token expires, but never the token', async () => {
  const debug = await open('localhost')
  expect(await debug.checkSessionStatus()).toEqual({ hasToken: false })

  const token = (claims: object) =>
    `h.${btoa(JSON.stringify(claims)).replace(/\+/g, '-').replace(/\//g, '_')}.s`
  // Without `exp` the date is invalid, and turning it into text throws the `RangeError`.
  localStorage.setItem('jwt', token({ uid: 7 }))
  expect(await debug.checkSessionStatus()).toEqual({ error: expect.stringContaining('RangeError') })

  const secret = token({ uid: 'private~~~???', exp: 1_900_000_000 })
  localStorage.setItem('jwt', secret)
  vi.stubGlobal('fetch', async () => new Response('<html>', { status: 403 }))
  // The body is HTML, so reading it as JSON fails and leaves an empty object.
  expect(await debug.checkSessionStatus()).toEqual({ hasToken: true, backendError: {} })
  expect(logged).toContain('2030-03-17T17:46:40.000Z')
  expect(JSON.stringify(logged)).not.toMatch(/private/)
  expect(JSON.stringify(logged)).not.toContain(secret)
})
