/*
 * Checks that a phone refuses pushes after a sign-out, even if the backend can't be told. Each
 * faked unregister is noted and then fails, and fetch fails as it does without a network, so the
 * code has to swallow both. Fake timers hold back the refusal that removeTokens puts off, which
 * lets a test sign somebody in before it runs.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { known, refuseAgain, removeTokens } from './device-tokens.ts'

/**
 * Hoisted, because the mock's factory is lifted above the imports and reads it.
 */
const phone = vi.hoisted(() => ({ platform: 'ios', plugins: [] as string[], refused: [] as string[] }))
vi.mock('../native/phone.ts', () => ({
  platform: () => phone.platform,
  hasPlugin: (name: string) => phone.plugins.includes(name),
  plugin: (name: string) => ({
    unregister: async () => {
      phone.refused.push(name)
      throw new Error('Not implemented')
    },
  }),
}))
const fetch = vi.fn(async () => Promise.reject(new TypeError('No network')))
const comeOnline = () => window.dispatchEvent(new CustomEvent('lu:network-online'))

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', fetch)
  phone.refused.length = 0
})
afterEach(() => {
  vi.useRealTimers()
  localStorage.clear()
  vi.clearAllMocks()
})

test('an iPhone stops ringing even where the backend never hears of the sign-out', () => {
  Object.assign(phone, { platform: 'ios', plugins: ['PushNotifications', 'VoipCall'] })
  // The backend refused the session during the start: there is neither a token to remove nor one to prove it with.
  removeTokens(null)
  vi.runAllTimers()
  expect([phone.refused, fetch.mock.calls]).toEqual([['PushNotifications', 'VoipCall'], []])

  Object.assign(known, { push: 'p', voip: 'v/1' })
  removeTokens('jwt')
  expect(fetch.mock.calls.map(([address]: unknown[]) => String(address).split('?')[1])).toEqual([
    'token=p',
    'token=v%2F1',
  ])
  // Emptied before any request settles, so a second sign-out can't send the same tokens again.
  expect(known).toEqual({ push: '', voip: '' })
  // The next person signs in within the same turn, and takes the phone's tokens over.
  localStorage.setItem('jwt', 'token')
  vi.runAllTimers()
  // Still the two from before: the timer found a session and left the phone alone.
  expect(phone.refused).toHaveLength(2)
})

test('an Android phone makes up for what it could not tell its push service, unless somebody is signed in', () => {
  Object.assign(phone, { platform: 'android', plugins: ['PushNotifications'] })
  comeOnline()
  refuseAgain()
  // One refusal from the event and one from the direct call.
  expect(phone.refused).toHaveLength(2)
  localStorage.setItem('jwt', 'token')
  comeOnline()
  refuseAgain()
  expect(phone.refused).toHaveLength(2)
})
