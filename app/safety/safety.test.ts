/*
 * Checks that the safety primer leads on to '/explorer' once and at the right time: at once for
 * those who confirmed it elsewhere, after a limited wait when the backend is silent, and not at
 * all after the screen was left. The router and the API are stubs, and local storage shows what
 * the device remembers.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { LATER } from '#core/page/service.ts'
import { tellSessionEnded } from '#core/page/session-end.ts'
import SafetyPrimerView from './SafetyPrimerView.vue'

/**
 * Vitest moves `vi.mock` above the imports, so what its factory uses has to be hoisted as well.
 */
const router = vi.hoisted(() => ({ replace: vi.fn(), push: vi.fn() }))
vi.mock('vue-router', async original => ({ ...(await original<object>()), useRouter: () => router }))

const get = vi.fn()
const post = vi.fn()
const never = () => new Promise(() => {})
const onDevice = () => localStorage.getItem('edu_dismissed')

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
  localStorage.setItem('jwt', 'a token')
  tellSessionEnded()
  router.replace.mockReset()
  get.mockReset().mockResolvedValue({ tip_keys: [] })
  post.mockReset().mockResolvedValue({})
  vi.stubGlobal('ApiUtils', { get, post })
})
afterEach(() => vi.useRealTimers())

it('spares people the primer who confirmed it on another device', async () => {
  get.mockResolvedValue({ tip_keys: ['safety_primer'] })
  const screen = mount(SafetyPrimerView)
  await flushPromises()
  expect(screen.find('button').exists()).toBe(false)
  expect(router.replace).toHaveBeenCalledExactlyOnceWith('/explorer')
  expect(onDevice()).toBe('["safety_primer"]')
})

it('keeps nobody out while the backend is silent', async () => {
  get.mockImplementation(never)
  post.mockImplementation(never)
  const screen = mount(SafetyPrimerView)
  await vi.advanceTimersByTimeAsync(4000)
  const button = screen.get('button')
  // Both clicks come before Vue can render again, so a button disabled by the first render
  // wouldn't stop the second. Still only one post may go out.
  button.element.click()
  button.element.click()
  // 3900 ms after the clicks nothing has happened yet; the next 100 complete the 4 seconds.
  await vi.advanceTimersByTimeAsync(3900)
  expect(router.replace).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(100)
  expect(router.replace).toHaveBeenCalledExactlyOnceWith('/explorer')
  expect(post).toHaveBeenCalledExactlyOnceWith('/api/education/dismiss', { tip_key: 'safety_primer' }, LATER)
  expect(onDevice()).toBe('["safety_primer"]')
})

it('leads nobody anywhere who has left it', async () => {
  let answer = (_: unknown) => {}
  post.mockReturnValue(
    new Promise(resolve => {
      answer = resolve
    }),
  )
  const screen = mount(SafetyPrimerView)
  await flushPromises()
  await screen.get('button').trigger('click')
  screen.unmount()
  // The answer comes after unmounting, when a redirect would pull the person off another screen.
  answer({})
  await flushPromises()
  expect(router.replace).not.toHaveBeenCalled()
})
