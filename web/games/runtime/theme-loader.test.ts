/*
 * Runs the loader's source anew for each row, which a plain import wouldn't do, and checks the
 * class left on the root element.
 */
import { expect, test, vi } from 'vitest'
import loader from './theme-loader.js?raw'

test.each([
  [null, false, 'light'],
  ['', true, 'light'],
  ['light', true, 'light'],
  ['dark', false, 'dark'],
  ['system', true, 'dark'],
  ['system', false, 'light'],
  // Nobody writes this, but it must not keep the page from loading.
  ['two words', true, 'light'],
])('a stored theme of %j on a device with dark %s gives %s', (stored, dark, expected) => {
  // setItem would turn null into the text "null".
  if (stored === null) localStorage.removeItem('theme')
  else localStorage.setItem('theme', stored)
  vi.stubGlobal('matchMedia', () => ({ matches: dark }))
  document.documentElement.className = ''
  new Function(loader)()
  expect(document.documentElement.className).toBe(expected)
})
