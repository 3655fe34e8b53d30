/*
 * Opens the picker on a bare page, clicks one thumbnail and checks whether the landscape is asked
 * to load it. Only a choice that is both current and on screen asks for nothing; the box must be
 * hidden either way.
 */
import { expect, test, vi } from 'vitest'
import type { Landscape } from './landscape.ts'
import { themePicker } from './theme-picker.ts'

test.each([
  ['the one that stands there', 0, 0, 0, false],
  ['another one', 2, 0, 0, true],
  ['one whose photo did not come, once more', 2, 2, 0, true],
  ['the one that was left for it', 0, 2, 0, true],
])('choosing %s', (_, chosen, currentThemeIdx, shown, loads) => {
  document.body.innerHTML =
    '<button id="themeBtn"></button><div id="themePicker" class="hidden"><p id="themeRow"></p><button id="themeClose"></button></div>'
  const loadTheme = vi.fn()
  themePicker({
    currentThemeIdx,
    // In the third row 2 is current while 0 shows.
    isShown: index => index === shown,
    loadTheme,
  } as Partial<Landscape> as Landscape)
  document.getElementById('themeBtn')!.click()
  document.querySelectorAll<HTMLElement>('.theme-thumb')[chosen]!.click()
  expect(loadTheme.mock.calls).toEqual(loads ? [[chosen, true]] : [])
  expect(document.getElementById('themePicker')!.className).toBe('hidden')
})
