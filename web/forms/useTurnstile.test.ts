/*
 * Drives `useTurnstile` against a mock of the captcha service and a fake clock. `service` records
 * the options passed to `render`, so a test can call the callbacks as the service would, and
 * stubbing the global at a chosen moment plays the script's arrival.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import type { CaptchaOptions } from '#core/globals/captcha.ts'
import { useTurnstile } from './useTurnstile.ts'

/** The service as a page meets it; `options` are those of the last widget. */
function service() {
  const made = { options: {} as CaptchaOptions, render: vi.fn(), reset: vi.fn(), remove: vi.fn() }
  made.render.mockImplementation((_, options) => {
    made.options = options
    return 'w1'
  })
  return made
}

/**
 * `onScopeDispose` needs an active scope, which a component would otherwise give. No test stops
 * this one, so window listeners stay for the tests that follow.
 */
const scope = effectScope()
const open = () => scope.run(() => useTurnstile())!

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('AppConfig', { TURNSTILE_SITE_KEY: 'key' })
  // Keeps the real script from loading; the service exists only once a test stubs it.
  vi.spyOn(document.head, 'append').mockReturnValue()
  document.body.innerHTML = '<div id="turnstile-widget"></div>'
})
afterEach(() => {
  vi.useRealTimers()
})

test('a token is good until it expires, fails or is used', () => {
  const captcha = service()
  vi.stubGlobal('turnstile', captcha)
  const { turnstileToken, initTurnstile, resetTurnstile } = open()
  initTurnstile()
  expect(captcha.options).toMatchObject({ sitekey: 'key', theme: 'light' })
  const stepBack = () => dispatchEvent(Object.assign(new Event('pageshow'), { persisted: true }))
  const uses = [
    captcha.options['expired-callback'],
    captcha.options['error-callback'],
    resetTurnstile,
    stepBack,
  ]
  for (const use of uses) {
    captcha.options.callback('t')
    expect(turnstileToken.value).toBe('t')
    use()
    expect(turnstileToken.value).toBeNull()
  }
  // Four uses, two resets: expiry and failure only drop the token, while `resetTurnstile` and the
  // step back also ask the service for a new one.
  expect(captcha.reset.mock.calls).toEqual([['w1'], ['w1']])
})

test('a check that failed without a network is made anew once it is back', () => {
  const captcha = service()
  vi.stubGlobal('turnstile', captcha)
  open().initTurnstile()
  captcha.options['error-callback']()
  dispatchEvent(new Event('online'))
  // One is on its way by now.
  dispatchEvent(new Event('online'))
  captcha.options.callback('t')
  dispatchEvent(new Event('online'))
  // The first event resets and marks a check as running, so the second is ignored; the third finds
  // a token.
  expect(captcha.reset).toHaveBeenCalledTimes(1)
})

test.each([
  [9700, 1],
  [10_100, 0],
])('a service that comes after %i ms draws %i widgets', async (delay, widgets) => {
  const { initTurnstile } = open()
  initTurnstile()
  // Whoever steps back while it still waits starts it again.
  initTurnstile()
  // Looks come every 200 ms until 10,000. A service that comes at 9700 is found at 9800; at 10,100
  // the looking has ended.
  await vi.advanceTimersByTimeAsync(delay)
  const captcha = service()
  vi.stubGlobal('turnstile', captcha)
  await vi.advanceTimersByTimeAsync(5000)
  expect(captcha.render).toHaveBeenCalledTimes(widgets)
  // The second start cleared the first one's interval, so no timer is left over.
  expect(vi.getTimerCount()).toBe(0)
})

test('a form that is sent early waits for a token on its way, though not for ever', async () => {
  const { initTurnstile, awaitToken, resetTurnstile } = open()
  initTurnstile()
  const early = awaitToken()
  const captcha = service()
  vi.stubGlobal('turnstile', captcha)
  await vi.advanceTimersByTimeAsync(500)
  captcha.options.callback('t1')
  // `awaitToken` looks every 50 ms, so one more step lets it see the token.
  await vi.advanceTimersByTimeAsync(50)
  expect(await early).toBe('t1')

  resetTurnstile()
  // A marker that differs from null, to tell a promise still pending from one that gave no token.
  let late: unknown = 'waiting'
  void awaitToken().then(token => {
    late = token
  })
  // The wait lasts 8000 ms: 7900 is still within it, and 150 more goes past it.
  await vi.advanceTimersByTimeAsync(7900)
  expect(late).toBe('waiting')
  await vi.advanceTimersByTimeAsync(150)
  expect(late).toBeNull()
  // Nothing more will come of a failed check.
  captcha.options['error-callback']()
  // The clock isn't moved here, so this passes only if `awaitToken` returns without waiting.
  expect(await awaitToken()).toBeNull()
})

test('without a site key there is no widget, and the page works on', async () => {
  vi.stubGlobal('AppConfig', { TURNSTILE_SITE_KEY: '' })
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  const { initTurnstile, awaitToken, resetTurnstile } = open()
  initTurnstile()
  resetTurnstile()
  // Nothing is being checked, since `initTurnstile` returned at its warning.
  expect(await awaitToken()).toBeNull()
  expect(warn).toHaveBeenCalledOnce()
  expect(vi.getTimerCount()).toBe(0)
})
