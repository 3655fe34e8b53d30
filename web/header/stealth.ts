import { sessionKeys } from '#core/storage/session.ts'
import { element, icon } from '#web/frame/dom.ts'
import { fetchSettings } from './api.ts'
import { byId } from './elements.ts'
import { isSignedIn } from './session.ts'

const ID = 'lu-stealth-badge'

function makeBadge(): HTMLElement | null {
  const button = byId('user-profile-btn')
  const header = byId('app-header')
  if (!button && !header) return null
  const badge = element('span', '', icon('visibility_off'), 'STEALTH')
  badge.id = ID
  badge.title = 'Stealth Mode is ON — you are hidden from discovery'
  if (button) button.after(badge)
  else header?.append(badge)
  return badge
}

export function setStealthBadge(active: boolean) {
  const badge = byId(ID) ?? makeBadge()
  if (badge) badge.style.display = active ? 'inline-flex' : 'none'
}

const follow = ({ detail }: CustomEvent<{ active?: unknown } | null>) =>
  setStealthBadge(detail?.active === true)

export async function initStealthIndicator() {
  if (!isSignedIn()) return
  window.addEventListener('stealth-mode-changed', follow)
  const stored = localStorage.getItem(sessionKeys.stealthMode)
  if (stored !== null) setStealthBadge(stored === 'true')
  await readStealth()
}

/** It may have been switched on another device: nobody may take themselves for hidden who isn't. */
export async function readStealth() {
  const stored = localStorage.getItem(sessionKeys.stealthMode)
  const reply = await fetchSettings()
  // A settings page may have written the newer value meanwhile.
  if (!reply || localStorage.getItem(sessionKeys.stealthMode) !== stored) return
  const { id, is_stealth_mode } = reply.settings ?? {}
  // Number 0 marks defaults that stand in for a record which couldn't be read.
  if (stored !== null && (id === 0 || is_stealth_mode === undefined)) return
  const isActive = !!is_stealth_mode
  localStorage.setItem(sessionKeys.stealthMode, String(isActive))
  setStealthBadge(isActive)
}
