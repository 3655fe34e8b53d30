/*
 * Mounts two screens that share one count of those in front, and counts requests in ten seconds of
 * fake time: polling must outlast the change from one screen to the other, and end with the last.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { nextTick, ref } from 'vue'
import { provideInFront } from '#ui/screen.ts'
import { useFreshCounts } from './useFreshCounts.ts'

it('goes on counting for the screen below when the one above it goes', async () => {
  vi.useFakeTimers()
  const get = vi.fn(async () => ({}))
  vi.stubGlobal('ApiUtils', { get })
  const open = (inFront = ref(true)) => {
    const inside = { setup: useFreshCounts, template: '<i />' }
    const screen = mount({
      components: { inside },
      setup: () => provideInFront(inFront),
      template: '<inside />',
    })
    return { inFront, screen }
  }
  const counted = async () => {
    get.mockClear()
    await vi.advanceTimersByTimeAsync(10_000)
    return get.mock.calls.length
  }
  const below = open()
  below.inFront.value = false
  const above = open()
  await nextTick()
  // One poll every 5000 ms makes two requests; a poll for each screen would make four.
  expect(await counted()).toBe(2)
  // It slides away for a moment before it is gone.
  below.inFront.value = true
  above.inFront.value = false
  await nextTick()
  // Its cleanup ran when it left the front, so unmounting doesn't lower the count again.
  above.screen.unmount()
  expect(await counted()).toBe(2)
  below.inFront.value = false
  await nextTick()
  expect(await counted()).toBe(0)
  vi.useRealTimers()
})
