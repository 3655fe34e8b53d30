/*
 * Runs the list end against fake time and an observer that reports every marker as visible, so
 * that nothing but the waiting inside `useListEnd` can hold back a further call.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { nextTick, ref, useTemplateRef } from 'vue'
import { useListEnd } from './useListEnd.ts'

/** Everything that is observed is in sight. */
class InSight {
  constructor(private readonly tell: (entries: { isIntersecting: boolean }[]) => void) {}
  observe = () => queueMicrotask(() => this.tell([{ isIntersecting: true }]))
  unobserve() {}
  disconnect() {}
}
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('a part that failed is asked for again after a pause, also when placeholders took the marker away', async () => {
  vi.useFakeTimers()
  vi.stubGlobal('IntersectionObserver', InSight)
  const isLoading = ref(false)
  // Loading removes the marker through `v-if` and brings it back before the answer false arrives,
  // so a new observer is made while the call still runs.
  const more = vi.fn(async () => {
    isLoading.value = true
    await nextTick()
    isLoading.value = false
    return false
  })
  const list = mount({
    setup() {
      useListEnd(useTemplateRef<HTMLElement>('end'), more)
      return { isLoading }
    },
    template: '<i v-if="!isLoading" ref="end" />',
  })
  // 10 seconds lie within the pause of 15, so there is one call; at 20 seconds the second has been
  // made.
  await vi.advanceTimersByTimeAsync(10_000)
  await flushPromises()
  expect(more).toHaveBeenCalledTimes(1)
  await vi.advanceTimersByTimeAsync(10_000)
  expect(more).toHaveBeenCalledTimes(2)
  list.unmount()
})
