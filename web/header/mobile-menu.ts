/*
 * Opens and closes the mobile menu, with the `hidden` class as the record of its state: a press
 * reads that class, and `show` brings the icon, `aria-expanded` and the panel's layer in line with
 * the new state.
 */
import { byId } from './elements.ts'
import { leadOn, onClick } from './go.ts'
import { closeOtherPanels, layPanel, registerPanel } from './panels.ts'
import { header } from './state.ts'

function show(open: boolean) {
  byId('mobile-menu')?.classList.toggle('hidden', !open)
  byId('mobile-menu-toggle')?.setAttribute('aria-expanded', String(open))
  const icon = byId('mobile-menu-icon')
  if (icon) icon.textContent = open ? 'close' : 'menu'
  layPanel('mobile-menu', open)
}

export const closeMobileMenu = () => show(false)

export function setupMobileMenu() {
  const toggle = byId('mobile-menu-toggle')
  const menu = byId('mobile-menu')
  if (!toggle || !menu || !byId('mobile-menu-icon')) return
  header._closeMobileMenu = closeMobileMenu
  // Looked up at each call, so a function put on `header` later is the one that runs.
  registerPanel('mobile-menu', () => header._closeMobileMenu?.())
  // Markup that was kept through a change of view may have been copied while open.
  closeMobileMenu()
  leadOn(menu.querySelectorAll<HTMLElement>('.mobile-menu-nav[data-page]'), closeMobileMenu)
  const switchOver = () => {
    const opens = menu.classList.contains('hidden')
    show(opens)
    // The menu itself is spared, or it would shut again at once.
    if (opens) closeOtherPanels('mobile-menu')
  }
  onClick(toggle, switchOver)
}
