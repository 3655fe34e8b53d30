/*
 * Checks when `useProfileLife` reads the profile and photos and when it calls `arrive`. Tests
 * change `address` to leave and return, move a fake clock, and compare the three call counts.
 */
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope, ref } from 'vue'
import { tellSessionEnded } from '#core/page/session-end.ts'
import { useProfileLife } from './useProfileLife.ts'

const ensureAuthenticated = vi.fn()
const load = vi.fn()
const arrive = vi.fn()
const address = ref<string | undefined>('/profile')
/** How often the profile and the photos were read so far, and somebody was received. */
const counts = () => [ensureAuthenticated, load, arrive].map(({ mock }) => mock.calls.length)

beforeEach(() => {
  tellSessionEnded()
  vi.useFakeTimers()
  address.value = '/profile'
  for (const mock of [load, arrive]) mock.mockReset()
  ensureAuthenticated.mockReset().mockResolvedValue({ nick_name: 'Ana' })
  vi.stubGlobal('ProfileCache', { ensureAuthenticated, clearCache() {} })
  vi.stubGlobal('ApiUtils', { get: async () => ({}) })
})
afterEach(() => void vi.useRealTimers())

async function begin() {
  // The scope gives the watchers an owner without mounting a component.
  const life = effectScope().run(() =>
    useProfileLife({ address } as never, { load, isKnown: ref(true) } as never, arrive),
  )!
  await flushPromises()
  return life
}
async function lookElsewhere(seconds: number) {
  // No address means that the screen isn't in front. The flush lets the watcher see this before
  // the address returns.
  address.value = undefined
  await flushPromises()
  vi.advanceTimersByTime(seconds * 1000)
  address.value = '/profile'
  await flushPromises()
}

test('whoever comes back after a minute gets the screen read anew, without placeholders', async () => {
  const { loading } = await begin()
  expect(counts()).toEqual([1, 1, 1])
  await lookElsewhere(30)
  // Thirty seconds are within the 60 that count as fresh: somebody is received, but nothing is
  // read.
  expect(counts()).toEqual([1, 1, 2])
  ensureAuthenticated.mockImplementation(async () => {
    expect(loading.value).toBe(false)
    return { nick_name: 'Ana' }
  })
  await lookElsewhere(31)
  // 30 and 31 seconds make 61 since the last load. Arrivals are left out, as a stale return calls
  // `arrive` both before and after reading.
  expect(counts().slice(0, 2)).toEqual([2, 2])
})

test('nobody is received before their profile is there', async () => {
  ensureAuthenticated.mockResolvedValue(null)
  const { hasStarted, load: tryAgain } = await begin()
  // The start counts as over even without a profile, but the photos aren't read.
  expect([hasStarted.value, counts()]).toEqual([true, [1, 0, 0]])
  ensureAuthenticated.mockResolvedValue({ nick_name: 'Ana' })
  await tryAgain()
  expect(counts()).toEqual([2, 1, 1])
})
