/*
 * Wires the links and logo of the header and marks the link of the current page, by comparing each
 * link's `data-page` with the path.
 */
import { byId } from './elements.ts'
import { goTo, leadOn, onClick } from './go.ts'
import { closeMobileMenu } from './mobile-menu.ts'
import { onPressKey } from './panels.ts'
import { isSignedIn } from './session.ts'

const ACTIVE = ['text-primary', 'font-bold', 'border-primary']
const INACTIVE = [
  'text-slate-500',
  'dark:text-slate-400',
  'border-transparent',
  'hover:text-primary',
  'dark:hover:text-white',
]

function goHome() {
  if (isSignedIn()) goTo('home', undefined, `${location.origin}/home`)
  else location.href = `${location.origin}/`
}

export function setupNavigation() {
  leadOn(document.querySelectorAll<HTMLElement>('.header-nav-link, .mobile-nav-link'), closeMobileMenu, false)
  const logo = byId('header-logo')
  if (logo && onClick(logo, goHome, false)) onPressKey(logo, goHome)
}

export function updateActiveNavLink() {
  // A closing slash is dropped unless it is the whole path: `/explorer/` becomes `/explorer`, but
  // `/` stays, because the pattern needs a character before the slash.
  const here = location.pathname.replace(/(.)\/$/, '$1')
  for (const link of document.querySelectorAll<HTMLElement>('.header-nav-link')) {
    const { page } = link.dataset
    const isHere = !!page && here === `/${page}`.replace(/\/$/, '')
    // Both lists are swapped whole, so a link that was active loses its marks on the next call.
    link.classList.remove(...(isHere ? INACTIVE : ACTIVE))
    link.classList.add(...(isHere ? ACTIVE : INACTIVE))
    if (isHere) link.setAttribute('aria-current', 'page')
    else link.removeAttribute('aria-current')
  }
}
