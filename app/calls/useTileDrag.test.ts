/*
 * Drives the tile with handmade pointer events in a window of 390 by 844. `press` goes to the
 * composable, while moves and the release go to the window, where a press sets up the listeners.
 * It is mounted in a component so that its cleanup has a scope to hang on.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import type { Place } from './tile-place.ts'
import { useTileDrag } from './useTileDrag.ts'

const remembered = ref<Place>()
let tile: ReturnType<typeof useTileDrag>

const point = (type: string, clientX: number, clientY = 0) =>
  Object.assign(new MouseEvent(type, { clientX, clientY }), { pointerId: 1 }) as unknown as PointerEvent
function press(x = 0) {
  const event = point('pointerdown', x)
  Object.defineProperty(event, 'currentTarget', { value: { setPointerCapture() {} } })
  tile.press(event)
}
const move = (x: number, y = 0) => window.dispatchEvent(point('pointermove', x, y))
const release = () => window.dispatchEvent(point('pointerup', 0))
const isTap = () => tile.isTap(new MouseEvent('click'))

beforeEach(() => {
  localStorage.clear()
  Object.assign(window, { innerWidth: 390, innerHeight: 844 })
  remembered.value = { x: 100, y: 100 }
  const setup = () => {
    tile = useTileDrag(remembered)
  }
  mount({ setup, template: '<i />' })
})

// The way is the sum of both directions: 3 + 2 = 5 is still a tap, 3 + 3 = 6 is a drag.
it.each([
  [3, 2, true],
  [3, 3, false],
])('moved by %i and %i pixels, it was tapped: %s', (x, y, tapped) => {
  press()
  move(x, y)
  release()
  expect(isTap()).toBe(tapped)
  // The next touch counts, however soon it comes.
  press()
  release()
  expect(isTap()).toBe(true)
})

it('is let go without a trace when the app goes away', () => {
  press()
  move(50)
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  // Hiding the page drops the drag and its listeners, so the later release neither remembers nor
  // stores a place.
  document.dispatchEvent(new Event('visibilitychange'))
  hidden.mockRestore()
  release()
  expect([tile.dragging.value, remembered.value, localStorage.length]).toEqual([false, { x: 100, y: 100 }, 0])
})

it('gives way to a smaller window, and is back in its place in the larger one', async () => {
  remembered.value = { x: 100, y: 700 }
  for (const [height, y] of [
    [400, 282],
    [844, 700],
  ] as const) {
    Object.assign(window, { innerHeight: height })
    window.dispatchEvent(new Event('resize'))
    // The new place comes with the next frame. The remembered 700 isn't overwritten by 282, so it
    // can return.
    await vi.waitFor(() => expect(tile.place.value).toEqual({ x: 100, y }))
  }
})
