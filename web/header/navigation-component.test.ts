/*
 * Runs the script of a page's own menu against a small body and checks the toggle and both ways of
 * signing out.
 */
import { expect, test, vi } from 'vitest'

test('a menu of a page’s own opens, closes and signs out', async () => {
  document.body.innerHTML =
    '<button id="mobile-menu-btn"></button><nav id="mobile-menu" class="hidden"></nav><button id="mobile-logout-btn"></button>'
  const location = { href: '', origin: 'https://site.test' }
  vi.stubGlobal('location', location)
  localStorage.setItem('jwt', 'a')
  localStorage.setItem('refresh_token', 'r')
  // Imported only now because the script looks up its buttons once, while it loads.
  await import('./navigation-component.ts')
  const click = (id: string) => document.getElementById(id)?.click()
  click('mobile-menu-btn')
  expect(document.getElementById('mobile-menu')?.className).toBe('')
  click('mobile-menu-btn')
  expect(document.getElementById('mobile-menu')?.className).toBe('hidden')

  const logout = vi.fn()
  // With `AuthUtils` present the script leaves the stored tokens alone; without it, it removes
  // both and goes to the root.
  window.AuthUtils = { logout } as never
  click('mobile-logout-btn')
  expect(logout).toHaveBeenCalledOnce()
  expect(localStorage.getItem('jwt')).toBe('a')
  window.AuthUtils = undefined
  click('mobile-logout-btn')
  expect(localStorage).toHaveLength(0)
  expect(location.href).toBe('https://site.test/')
})
