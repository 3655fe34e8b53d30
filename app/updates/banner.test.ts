/*
 * Checks what dismisses the update banner: an upward push or fifteen seconds, but neither once a
 * restart has begun. Each case mounts its own banner with the teleport stubbed, so that its
 * content stays within reach of the wrapper, and counts the `dismiss` events.
 */
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import UpdateReadyBanner from './UpdateReadyBanner.vue'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

function show() {
  const banner = mount(UpdateReadyBanner, {
    props: { visible: true, bundleSize: 5 * 1024 * 1024 },
    global: { stubs: { teleport: true } },
  })
  const layer = banner.get('[role=alert]')
  // A smaller `clientY` is higher on the screen, so a push from 100 to 69 goes up by 31.
  const push = async (from: number, to: number) => {
    await layer.trigger('touchstart', { touches: [{ clientY: from }] })
    await layer.trigger('touchmove', { touches: [{ clientY: to }] })
    await layer.trigger('touchend')
  }
  return { banner, push, dismissed: () => banner.emitted('dismiss')?.length ?? 0 }
}

test.each([
  ['up by 25 pixels', 100, 75, 0],
  ['up by 31 pixels', 100, 69, 1],
  ['down', 100, 180, 0],
])('a finger that moves %s', async (_, from, to, times) => {
  const { push, dismissed } = show()
  await push(from, to)
  expect(dismissed()).toBe(times)
})

test('it goes by itself, but not during a restart', async () => {
  const { banner, push, dismissed } = show()
  vi.advanceTimersByTime(14_999)
  expect(dismissed()).toBe(0)
  await banner.get('button:last-of-type').trigger('click')
  expect([banner.emitted('apply')?.length, banner.text()]).toEqual([
    1,
    expect.stringContaining('Restarting…'),
  ])
  // Both ways out are tried after the click: the time runs far past fifteen seconds, then a finger
  // moves up by 100.
  vi.advanceTimersByTime(60_000)
  await push(100, 0)
  expect(dismissed()).toBe(0)

  const other = show()
  vi.advanceTimersByTime(15_000)
  expect(other.dismissed()).toBe(1)
})
