/*
 * Checks what `config.ts` puts on `window.AppConfig` in different surroundings. That module works
 * everything out while it is imported, so each case goes through `configure`, which sets up the
 * globals and then imports it anew.
 */
import { beforeEach, expect, test, vi } from 'vitest'

async function configure(values: Record<string, unknown> = {}, address = 'https://lumora.test/explorer/') {
  // Without this, a second import would return the module already evaluated, with the values of an
  // earlier case.
  vi.resetModules()
  vi.stubGlobal('location', new URL(address))
  for (const [name, value] of Object.entries(values)) vi.stubGlobal(name, value)
  await import('./config.ts')
  return window.AppConfig!
}

beforeEach(() => {
  vi.spyOn(console, 'debug').mockReturnValue()
})

// The rows follow the order of precedence: an address from the app beats the flag for an empty
// one, and both beat the origin worked out from the page.
test.each([
  ['the page’s own origin', {}, 'https://lumora.test'],
  [
    'the app’s, whatever else',
    { NATIVE_API_URL: 'https://a.test', __LU_FORCE_EMPTY_API_URL__: true },
    'https://a.test',
  ],
  ['none, where the app found a wrong one', { __LU_FORCE_EMPTY_API_URL__: true }, ''],
  [
    'the local one inside the shell',
    { Capacitor: { isNativePlatform: () => true } },
    'http://localhost:8000',
  ],
])('the backend’s address is %s', async (_, values, base) => {
  expect((await configure(values)).API_BASE_URL).toBe(base)
})

test('a deployment’s values count unless they are empty', async () => {
  const config = await configure({
    LIVENESS_PROVIDER: '',
    TURN_URL: 'turn:relay.test',
    TURNSTILE_SITE_KEY: 5,
  })
  // An empty string falls back to the built-in value, and so does the number 5 below, as only
  // non-empty strings count.
  expect(config).toMatchObject({
    LIVENESS_PROVIDER: 'custom',
    TURN_URL: 'turn:relay.test',
    GIPHY_API_KEY: '',
  })
  expect(config.TURNSTILE_SITE_KEY).toMatch(/^0x.{22}$/)
})

test('plugins that cannot be read leave the page working', async () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  const Plugins = {
    Geolocation: { here: true },
    // The getter throws in the middle of the loop: Geolocation has been read by then and is kept,
    // while SplashScreen, whose turn never comes, stays null.
    get Camera() {
      throw new Error('gone')
    },
  }
  const { nativePlugins } = await configure({ Capacitor: { isNativePlatform: () => false, Plugins } })
  expect(nativePlugins).toMatchObject({ Geolocation: { here: true }, Camera: null, SplashScreen: null })
  expect(warn).toHaveBeenCalledOnce()
})
