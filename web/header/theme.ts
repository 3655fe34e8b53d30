/*
 * Switches between light and dark, with the `dark` class on the root element as the state that is
 * read back. A click flips the class, stores the choice and announces it. For changes announced
 * elsewhere only the icon and wrapper are brought in line, so the announcer must have set the
 * class already.
 */
import type { ThemeChange } from '#core/globals/header.ts'
import { deviceKeys } from '#core/storage/device.ts'
import { byId, isUnwired } from './elements.ts'

const root = document.documentElement
const isDark = () => root.classList.contains('dark')

function show(dark: boolean) {
  const icon = byId('dark-mode-icon')
  if (!icon) return
  root.classList.toggle('dark', dark)
  icon.textContent = dark ? 'light_mode' : 'dark_mode'
  const wrapper = byId('theme-toggle-wrapper')
  wrapper?.classList.toggle('theme-dark', dark)
  wrapper?.classList.toggle('theme-light', !dark)
}

function choose() {
  const theme = isDark() ? 'light' : 'dark'
  show(theme === 'dark')
  localStorage.setItem(deviceKeys.theme, theme)
  const detail: ThemeChange = { theme, source: 'header' }
  window.dispatchEvent(new CustomEvent('lu:theme-changed', { detail }))
}

function follow({ detail }: CustomEvent<ThemeChange | null>) {
  // The header's own announcement is skipped, since `choose` has already shown the change.
  if (detail && detail.source !== 'header') show(isDark())
}

export function setupDarkMode() {
  const toggle = byId('dark-mode-toggle')
  if (!toggle || !byId('dark-mode-icon')) return
  const choice = localStorage.getItem(deviceKeys.theme)
  // Without a stored choice the page is light; the device's preference counts only for `system`,
  // and only at this moment.
  show(choice === 'dark' || (choice === 'system' && matchMedia('(prefers-color-scheme: dark)').matches))
  if (isUnwired(toggle)) toggle.addEventListener('click', choose)
  window.addEventListener('lu:theme-changed', follow)
}
