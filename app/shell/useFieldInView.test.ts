/*
 * Checks how far the page scrolls when a phone's keyboard would cover the focused field. Each case
 * mounts a small app, sets the window and the field's place by hand, plays the keyboard's events
 * and compares the calls of `scrollBy`. The platform is mocked, because iOS and Android differ in
 * what the keyboard does to the window's height.
 */
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { defineComponent } from 'vue'
import { useKeyboard } from '../native/keyboard.ts'
import { useFieldInView } from './useFieldInView.ts'

/**
 * Hoisted, because `vi.mock` runs before the imports and its factory needs this object; the cases
 * change the platform in it.
 */
const phone = vi.hoisted(() => ({ platform: 'ios' }))
vi.mock('../native/phone.ts', () => ({
  isNative: () => true,
  hasPlugin: () => false,
  platform: () => phone.platform,
}))

const app = defineComponent({
  setup() {
    useKeyboard()
    useFieldInView()
  },
  template: '<input />',
})
const resize = (innerHeight: number, innerWidth: number) => {
  Object.assign(window, { innerHeight, innerWidth })
  vi.stubGlobal('visualViewport', Object.assign(new EventTarget(), { height: innerHeight }))
  window.dispatchEvent(new Event('resize'))
}

test.each([
  // An iPhone's keyboard lies over the page.
  { platform: 'ios', window: [844, 390], left: 844, bottom: 560, way: 32 },
  { platform: 'ios', window: [390, 844], left: 390, bottom: 200, way: 126 },
  // An Android phone makes the page smaller: what is still in it can be seen.
  { platform: 'android', window: [844, 390], left: 544, bottom: 500, way: 0 },
])('on $platform, a field that ends at $bottom moves up by $way px', async given => {
  phone.platform = given.platform
  const screen = mount(app, { attachTo: document.body })
  const element = screen.element as HTMLElement
  resize(given.window[0]!, given.window[1]!)
  element.getBoundingClientRect = () => ({ top: given.bottom - 44, bottom: given.bottom }) as DOMRect
  element.focus()
  const scrolled = vi.spyOn(window, 'scrollBy').mockImplementation(() => {})
  resize(given.left, given.window[1]!)
  for (const name of ['keyboardWillShow', 'keyboardDidShow'])
    window.dispatchEvent(Object.assign(new Event(name), { keyboardHeight: 300 }))
  // The scrolling waits for an animation frame that was requested earlier, so it has happened once
  // this one comes.
  await new Promise(requestAnimationFrame)
  expect(scrolled.mock.calls).toEqual(given.way ? [[{ top: given.way, behavior: 'smooth' }]] : [])
  window.dispatchEvent(new Event('keyboardWillHide'))
  window.dispatchEvent(new Event('keyboardDidHide'))
  screen.unmount()
})
