/*
 * Loads the theme module against a stubbed media query and a stored mode, then plays changes of
 * the phone through the captured listener.
 */
import { expect, it, vi } from 'vitest'

it('stores one of the three modes and follows the phone in one of them only', async () => {
  let tell = (_: { matches: boolean }) => {}
  vi.stubGlobal('matchMedia', () => ({
    matches: false,
    addEventListener: (_: string, listener: typeof tell) => {
      tell = listener
    },
  }))
  localStorage.setItem('theme', 'auto')
  // Imported this late because the module reads storage and the media query while it loads.
  const { mode, isDark, setMode } = (await import('./useTheme.ts')).useTheme()
  const isDrawnDark = () => document.documentElement.classList.contains('dark')
  expect(mode.value).toBe('light')
  // Light mode ignores this, but the value is kept and shows once the mode is `system`.
  tell({ matches: true })
  expect([isDark.value, isDrawnDark()]).toEqual([false, false])
  setMode('system')
  expect([isDark.value, isDrawnDark()]).toEqual([true, true])
  tell({ matches: false })
  expect(isDrawnDark()).toBe(false)
  setMode('auto' as 'light')
  expect(localStorage.getItem('theme')).toBe('light')
})
