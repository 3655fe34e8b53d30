/*
 * Drives one swipe instance, which all tests here share, with made-up touches on an element
 * outside the page, and reads the result from dragState and the stub router. Starts and ends are
 * direct calls, while moves mostly go through the listener that onTouchStart puts on the element.
 * A start is ignored while a drag or an exit stands, so clearExit has to bring the instance to
 * rest before each test.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import type { Router } from 'vue-router'
import { exitTime, useSwipeBack } from './useSwipeBack.ts'

const router = {
  back: vi.fn(),
  resolve: () => ({ name: 'explorer' }),
  afterEach: vi.fn(() => () => {}),
  onError: vi.fn(() => () => {}),
}
const meta = { subPage: true }
const element = document.createElement('div')
const scope = effectScope()
const swipe = scope.run(() =>
  useSwipeBack({ meta }, router as unknown as Router, { canEngage: name => name === 'explorer' }),
)!
const { dragState } = swipe
swipe.setElement(element)

const at = (clientX: number, clientY = 0) => ({ touches: [{ clientX, clientY }] }) as unknown as TouchEvent
const move = (x: number, y = 0) => element.dispatchEvent(Object.assign(new Event('touchmove'), at(x, y)))

beforeEach(() => {
  vi.useFakeTimers()
  // Half of this width is 200 pixels, which the ways of 196 and 204 below lie on either side of.
  Object.assign(window, { innerWidth: 400, __openSheets: new Set() })
  history.replaceState({ back: '/explorer' }, '')
  meta.subPage = true
  router.back.mockReset()
  swipe.clearExit()
  return () => void vi.useRealTimers()
})

it.each<[string, number, () => unknown]>([
  ['26 pixels from the edge', 26, () => {}],
  ['on a tab', 5, () => Object.assign(meta, { subPage: false })],
  ['under an open sheet', 5, () => window.__openSheets!.add('sheet')],
  [
    'where the way back leads elsewhere',
    5,
    () => vi.spyOn(router, 'resolve').mockReturnValue({ name: 'chat' }),
  ],
])('a touch %s is no swipe', (_, x, prepare) => {
  prepare()
  swipe.onTouchStart(at(x))
  expect(dragState.active).toBe(false)
})

it('waits until a movement clearly goes sideways, and gives way to scrolling', () => {
  swipe.onTouchStart(at(0))
  // 12 pixels are enough for a direction, but less than 1.5 times 9, which is 13.5, so nothing is
  // decided yet; 16 passes it.
  move(12, 9)
  expect(dragState.locked).toBe(false)
  move(16, 9)
  expect(dragState.locked).toBe(true)
  swipe.onTouchCancel()

  swipe.onTouchStart(at(0))
  // Going down more than 10 pixels first ends the swipe and removes the listener, so the wide
  // movement after it reaches nobody.
  move(0, 11)
  move(100, 11)
  expect([dragState.active, dragState.deltaX]).toEqual([false, 0])
})

// The speeds are 98, 102 and 800 pixels a second. Only the last is above the 300 that let a short
// way count.
it.each([
  ['slowly, not quite half of the way', 196, 2000, false],
  ['slowly, a little more than half', 204, 2000, true],
  ['quickly, a short way', 60, 75, true],
])('dragged %s', (_, way, ms, goes) => {
  swipe.onTouchStart(at(0))
  move(way)
  vi.advanceTimersByTime(ms)
  swipe.onTouchEnd()
  expect(router.back).toHaveBeenCalledTimes(goes ? 1 : 0)
  expect(dragState.exitFromX).toBe(goes ? way : null)
  if (goes) return
  expect(dragState.currentStyle?.transform).toBe('translateX(0)')
  // The lock outlasts the finger until the timer of the spring-back clears it together with the
  // style.
  vi.advanceTimersByTime(350)
  expect([dragState.currentStyle, dragState.locked]).toEqual([undefined, false])
})

it('stays with a finger whose placeholder has gone', () => {
  const placeholder = document.createElement('p')
  // The placeholder is not inside the element, so its events can't bubble there; they arrive only
  // through followLostTouch.
  swipe.onTouchStart({ ...at(0), target: placeholder })
  placeholder.dispatchEvent(Object.assign(new Event('touchmove'), at(300)))
  placeholder.dispatchEvent(new Event('touchend'))
  expect(router.back).toHaveBeenCalledTimes(1)
})

it('never moves the screen to the left', () => {
  swipe.onTouchStart(at(20))
  move(40)
  move(5)
  // Drawing waits for an animation frame, which the fake clock has to reach first.
  vi.advanceTimersByTime(20)
  expect(dragState.currentStyle?.transform).toBe('translateX(0px)')
})

it.each([
  ['something holds the person on the screen', router.afterEach, [{}, {}, new Error('stay')]],
  ['the other screen cannot be fetched', router.onError, [new TypeError('Failed to fetch')]],
])('springs back when %s', (_, listen, news) => {
  swipe.onTouchStart(at(0))
  move(300)
  swipe.onTouchEnd()
  // The listener that onTouchEnd has just registered; the router's third argument to afterEach is
  // the failure.
  const [hear] = listen.mock.lastCall as unknown as [(...news: unknown[]) => void]
  hear(...news)
  expect([dragState.exitFromX, dragState.currentStyle?.transform]).toEqual([null, 'translateX(0)'])
})

// In the first row 150 - 0.06 * 500 = 120 is less than 200 / 700 s, about 286 ms. The others come
// to -30 and 14 and are raised to 60.
it.each([
  [500, 200, 120],
  [3000, 200, 60],
  [100, 10, 60],
])('at %i px/s the last %i px take %i ms', (velocity, way, ms) => {
  expect(exitTime(velocity, way)).toBe(ms)
})
