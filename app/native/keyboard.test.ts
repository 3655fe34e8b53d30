/*
 * Plays the phone's keyboard events and window sizes to a mounted component, then reads what the
 * keyboard code publishes on the root element. That code is loaded once and shares its state
 * across the tests, so each test has to end with the keyboard closed.
 */
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { defineComponent } from 'vue'
import { useKeyboard } from './keyboard.ts'

/**
 * The scroll call must return a promise, because its caller attaches a catch to it.
 */
const phone = vi.hoisted(() => ({ platform: 'ios', setScroll: vi.fn().mockResolvedValue(undefined) }))
vi.mock('./phone.ts', () => ({
  isNative: () => true,
  hasPlugin: () => true,
  platform: () => phone.platform,
  plugin: () => phone,
}))

const viewport = Object.assign(new EventTarget(), { height: 800 })
const consumer = defineComponent({ setup: useKeyboard, render: () => null })
const root = document.documentElement
const says = (name: string, keyboardHeight?: number) =>
  window.dispatchEvent(Object.assign(new Event(`keyboard${name}`), { keyboardHeight }))
const published = () => [
  root.classList.contains('keyboard-visible'),
  root.style.getPropertyValue('--keyboard-height'),
  root.style.getPropertyValue('--app-viewport-height'),
]
const resize = (height: number, width = 400) => {
  Object.assign(window, { innerHeight: height, innerWidth: width })
  viewport.height = height
  window.dispatchEvent(new Event('resize'))
}

let app: ReturnType<typeof mount>
beforeEach(() => {
  vi.useFakeTimers()
  // Must precede mounting, which is when the listeners are attached.
  vi.stubGlobal('visualViewport', viewport)
  phone.platform = 'ios'
  app = mount(consumer)
  resize(800)
})
afterEach(() => {
  // Closing comes before unmounting: afterwards nobody listens, and an open keyboard would leak
  // into the next test.
  says('WillHide')
  vi.advanceTimersByTime(200)
  app.unmount()
  vi.useRealTimers()
})

// Of 800 pixels, 300 leave 500. Going to 340 is a change of 40, within the 60 allowed for
// suggestions, so the page keeps its 500. At 420 it becomes 380, and at 620 the remaining 180 are
// raised to the minimum of 240.
it('makes room for the keyboard, and none for a row of suggestions', () => {
  says('WillShow', 300)
  expect(published()).toEqual([true, '300px', '500px'])
  says('WillShow', 340)
  expect(published()).toEqual([true, '340px', '500px'])
  says('WillShow', 420)
  expect(published()).toEqual([true, '420px', '380px'])
  says('WillShow', 620)
  expect(published()).toEqual([true, '620px', '240px'])
})

it('stays when the next field takes the keyboard over', () => {
  says('WillShow', 300)
  says('WillHide')
  // Hiding takes effect after 200 ms, so the new field arrives just in time to cancel it.
  vi.advanceTimersByTime(199)
  says('WillShow', 300)
  vi.advanceTimersByTime(1000)
  expect(published()).toEqual([true, '300px', '500px'])
  // The phone says so although the keyboard still covers a part of the page.
  viewport.height = 500
  says('DidHide')
  expect(published()).toEqual([true, '300px', '500px'])
  // With the full height visible again, the same event is believed.
  viewport.height = 800
  says('DidHide')
  expect(published()).toEqual([false, '0px', '800px'])
})

it('keeps an iPhone’s page still while the keyboard is open', () => {
  says('DidShow', 300)
  expect(phone.setScroll).toHaveBeenLastCalledWith({ isDisabled: true })
  says('WillHide')
  says('DidHide')
  expect(phone.setScroll).toHaveBeenLastCalledWith({ isDisabled: false })
})

it('knows an iPhone’s height after it was turned, with the keyboard open, too', () => {
  resize(600, 800)
  says('WillShow', 250)
  expect(published()).toEqual([true, '250px', '350px'])
  // Turning back while the keyboard is open replaces the known height of 600 by 800, so 550
  // remain.
  resize(800)
  expect(published()).toEqual([true, '250px', '550px'])
})

it('takes the height that Android has left of the page', () => {
  phone.platform = 'android'
  says('WillShow', 300)
  // The estimate was 500; Android's measured 470 replaces it, as it differs by more than rounding.
  viewport.height = 470
  says('DidShow', 300)
  expect(published()).toEqual([true, '300px', '470px'])
})

it('listens as long as anybody needs it', () => {
  const second = mount(consumer)
  second.unmount()
  says('WillShow', 300)
  expect(published()[0]).toBe(true)
  // Closes the keyboard while somebody still listens, so that the class could only return through
  // a leftover listener.
  says('DidHide')
  app.unmount()
  says('WillShow', 300)
  expect(published()[0]).toBe(false)
  // The cleanup needs a mounted component again.
  app = mount(consumer)
})
